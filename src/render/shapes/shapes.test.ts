/*
 * Checks the shape helpers by geometric properties rather than stored meshes. Spheres are measured
 * by vertex count and enclosed volume, then one of them goes through the mesh writer to compare
 * both buffer layouts and the computed normals. A helix along a tube path shows that neighbouring
 * frames stay aligned. The cases share no state of their own, though the spheres come from a
 * common cache and must only be read.
 */
import { Vector3 } from 'three';
import { describe, expect, it } from 'vitest';
import { icosphere } from './icosphere.ts';
import { MeshWriter } from './MeshWriter.ts';
import { signedVolume, writeNormals } from './surfaceMath.ts';
import { pathTangents, tubeFrames } from './tubeFrames.ts';

describe('icosphere', () => {
  it('fills the unit sphere the better the finer it is, with faces outward', () => {
    for (const [level, vertices, share] of [
      [0, 12, 0.605],
      [1, 42, 0.873],
      [3, 642, 0.991],
    ]) {
      const { positions, indices } = icosphere(level);
      expect(positions.length / 3).toBe(vertices);
      // An inward winding would turn the volume negative, so this checks the orientation along
      // with the size. Two digits allow a difference below 0.005.
      expect(signedVolume(positions, indices) / ((4 / 3) * Math.PI)).toBeCloseTo(share, 2);
    }
  });
});

describe('MeshWriter', () => {
  const writeSphere = () => {
    const writer = new MeshWriter({ position: 3, normal: 3, shade: 1 });
    const { positions, indices } = icosphere(2);
    writer.channels.position.pushAll(positions);
    // Zeros give the channel its full length first, because `writeNormals` writes through a view
    // and cannot lengthen the array.
    writer.channels.normal.pushAll(new Float32Array(positions.length));
    // Each vertex carries its own number, so a wrong stride or offset shows up.
    writer.channels.shade.pushAll(Float32Array.from({ length: positions.length / 3 }, (_, k) => k));
    for (let k = 0; k < indices.length; k += 3) writer.triangle(indices[k], indices[k + 1], indices[k + 2]);
    // Views are taken after the last push, as growing would leave them on the old array.
    writeNormals(writer.channels.position.view, writer.indices.view, writer.channels.normal.view);
    return writer;
  };

  it('gives the same vertices side by side or apart, with smooth normals', () => {
    const writer = writeSphere();
    const apart = writer.build();
    const interleaved = writer.build({ interleaved: true });
    for (const name of ['position', 'normal', 'shade']) {
      // Level 2 has 162 vertices, so 161 is the last.
      for (const vertex of [0, 41, 161]) {
        expect(interleaved.getAttribute(name).getX(vertex)).toBe(apart.getAttribute(name).getX(vertex));
      }
    }
    const { position, normal } = apart.attributes;
    for (let k = 0; k < writer.vertexCount; k++) {
      // On a unit sphere around the origin the position is also the ideal normal.
      const outward = new Vector3().fromBufferAttribute(position, k);
      expect(outward.dot(new Vector3().fromBufferAttribute(normal, k))).toBeGreaterThan(0.99);
    }
  });
});

it('carries the side of a tube around bends without a twist', () => {
  // A helix with a quarter radian a step: 40 points make about one and a half turns.
  const turn = (k: number) => new Vector3(Math.cos(k / 4), k / 30, Math.sin(k / 4));
  const frames = tubeFrames(
    pathTangents(Array.from({ length: 40 }, (_, k) => turn(k))),
    new Vector3(0, 1, 0),
  );
  for (const [k, { tangent, side, up }] of frames.entries()) {
    expect(new Vector3().crossVectors(side, up).dot(tangent)).toBeCloseTo(1, 6);
    // 0.95 allows about 18° between neighbouring sides; the first frame has none before it.
    if (k) expect(side.dot(frames[k - 1].side)).toBeGreaterThan(0.95);
  }
});
