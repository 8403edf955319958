/*
 * Renders small scenes through the refraction pass on a real GPU device and checks the image's
 * size and guard band, which meshes get into it, and when pipelines are built. Visibility is read
 * back from the alpha of the texels, which the pass clears to 0. The sea level is 0 throughout, so
 * the clip height is 0.4.
 */
import { BoxGeometry, Matrix4, Scene, Vector4 } from 'three';
import { beforeAll, expect, test } from 'vitest';
import { GPU } from '../../gpu/GPU.ts';
import { MeshRenderer } from '../../render/drawing/MeshRenderer.ts';
import { Material } from '../../render/materials/Material.ts';
import { ReversedDepthCamera } from '../../render/ReversedDepthCamera.ts';
import { SceneInstancedMesh, SceneMesh } from '../../render/SceneMesh.ts';
import { readTexels } from '../../testing/readTexels.ts';
import { RefractionPass } from './RefractionPass.ts';
import { refractionGuardMatrix } from './refractionGuard.ts';

beforeAll(async () => {
  await GPU.init();
});

function createPass(width: number, height: number) {
  const camera = new ReversedDepthCamera(60, width / height, 0.1, 1000);
  camera.position.z = 10;
  return new RefractionPass({
    meshRenderer: new MeshRenderer(),
    scene: new Scene(),
    camera,
    sceneRenderer: { width, height },
  });
}

test('the image reaches past the lower edge of the screen', () => {
  const pass = createPass(1920, 1080);
  pass.render(0);
  // With the default scale of 0.5 and guard factors of 1.15 and 1.3, this is 1920 * 0.5 * 1.15 =
  // 1104 by 1080 * 0.5 * 1.3 = 702.
  expect([pass.texture.width, pass.texture.height]).toEqual([1104, 702]);
  const edge = new Vector4(0, -1, 0.5, 1).applyMatrix4(refractionGuardMatrix);
  // The screen's lower edge lands at (-1 + 0.3) / 1.3 = -0.538, which is 10/13 of the way down;
  // the rest of the image lies below the screen.
  expect(0.5 - 0.5 * edge.y).toBeCloseTo(10 / 13, 6);
  expect(edge.z).toBe(0.5);
});

test('only what reaches below the surface is drawn, and no part far above it', async () => {
  const pass = createPass(40, 40);
  const material = new Material({ lit: false });
  const box = new BoxGeometry(1, 1, 1);
  const add = (x: number, y: number) => {
    const mesh = new SceneMesh(box, material);
    mesh.position.set(x, y, 0);
    pass.scene.add(mesh);
  };
  add(-3, 0.5); // stands in the water
  // Its lowest point, 0.9 - 0.5 = 0.4, equals the clip height, and the pass asks for strictly
  // less.
  add(0, 0.9); // hangs exactly at the limit
  const buoys = new SceneInstancedMesh(box, material, 1);
  buoys.setMatrixAt(0, new Matrix4().makeTranslation(3, 0.5, 0));
  pass.scene.add(buoys);

  const coverage = async () => {
    pass.render(0);
    const { width, height } = pass.texture;
    const texel = await readTexels(pass.texture);
    // A third of the image, below or above the clip height.
    const seen = (third: number, isAbove: boolean) => {
      for (let y = 0; y < height; y++) {
        // The image is 26 rows high. Row 8 gives 0.385 and counts as above, row 9 gives 0.308 and
        // counts as below; the unclipped top of the left box would still reach row 8.
        if (isAbove !== 1 - (2 * y) / height > 0.35) continue;
        for (let x = Math.ceil((third * width) / 3); x < ((third + 1) * width) / 3; x++) {
          if (texel(x, y)[3] > 0) return true;
        }
      }
      return false;
    };
    return { left: seen(0, false), middle: seen(1, false), right: seen(2, false), above: seen(0, true) };
  };
  expect(await coverage()).toEqual({ left: true, middle: false, right: true, above: false });

  buoys.setMatrixAt(0, new Matrix4().makeTranslation(3, 5, 0));
  // Raises the version of the instance matrix, without which the pass would go on using the box
  // kept from the first render.
  buoys.instanceMatrix.needsUpdate = true;
  expect((await coverage()).right).toBe(false);
  pass.enabled = false;
  expect((await coverage()).left).toBe(false);
});

test('what sinks later has its pipeline from the start', () => {
  const pass = createPass(40, 40);
  const box = new SceneMesh(new BoxGeometry(1, 1, 1), new Material({ lit: false }));
  box.position.y = 5;
  pass.scene.add(box);
  pass.prepare();
  const { stats } = pass.meshRenderer;
  // Read before any render, so this pipeline can only come from preparing a box whose lowest
  // point, 4.5, is above the clip height.
  const prepared = stats.pipelines;
  GPU.beginFrame();
  pass.render(0);
  expect([stats.draws, prepared]).toEqual([0, 1]);
  box.position.y = 0;
  GPU.beginFrame();
  pass.render(0);
  // The box now reaches down to -0.5 and is drawn, with no further pipeline.
  expect([stats.draws, stats.pipelines]).toEqual([1, prepared]);
});
