import { expect, test } from 'vitest';
import { fftLines } from './fftLines.ts';

async function device() {
  const adapter = await navigator.gpu.requestAdapter();
  if (!adapter) throw new Error('no adapter');
  return adapter.requestDevice({ requiredLimits: { maxComputeWorkgroupStorageSize: 32768 } });
}

function kernel(size: number, values: number, lines: number, flat = false) {
  const threads = size / values;
  return `${fftLines({ size, values, lines })}
@group(0) @binding(0) var<storage, read_write> data: array<vec4f>;
@compute @workgroup_size(${threads * lines})
fn main( @builtin(local_invocation_index) local: u32, @builtin(workgroup_id) group: vec3u ) {
  let line = local / ${threads}u;
  let t = local % ${threads}u;
  let base = ( group.x * ${lines}u + line ) * ${size}u + t;
  var v: array<vec4f, ${values}>;
  for ( var m = 0u; m < ${values}u; m++ ) { v[ m ] = data[ base + m * ${threads}u ]; }
  fftLine( &v, line, t );
  for ( var m = 0u; m < ${values}u; m++ ) { data[ base + m * ${threads}u ] = v[ m ]; }
}`;
}

test('bench', async () => {
  const gpu = await device();
  gpu.addEventListener('uncapturederror', e => console.log((e as GPUUncapturedErrorEvent).error.message));
  const count = 2048 * 256;
  for (const [v, l] of [[2,1],[4,1],[4,2],[8,1],[8,2],[16,1],[16,2],[16,4],[8,4]] as const) {
    const buffer = gpu.createBuffer({ size: count * 16, usage: GPUBufferUsage.STORAGE | GPUBufferUsage.COPY_DST });
    const module = gpu.createShaderModule({ code: kernel(256, v, l) });
    const pipeline = gpu.createComputePipeline({ layout: 'auto', compute: { module } });
    const bind = gpu.createBindGroup({ layout: pipeline.getBindGroupLayout(0), entries: [{ binding: 0, resource: { buffer } }] });
    const times = [];
    for (let i = 0; i < 5; i++) {
      const t0 = performance.now();
      const e = gpu.createCommandEncoder();
      const p = e.beginComputePass();
      p.setPipeline(pipeline); p.setBindGroup(0, bind); p.dispatchWorkgroups(2048 / l); p.end();
      gpu.queue.submit([e.finish()]);
      await gpu.queue.onSubmittedWorkDone();
      times.push(Math.round(performance.now() - t0));
    }
    console.log('values', v, 'lines', l, times.join(' '));
  }
  expect(1).toBe(1);
});
