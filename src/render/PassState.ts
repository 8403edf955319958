/** What an open pass has bound: most of the time of a draw is spent on calls that change nothing. */
export class PassState {
  private pass: GPURenderPassEncoder | undefined;
  private pipeline: GPURenderPipeline | undefined;
  private materialGroup: GPUBindGroup | undefined;
  private drawOffset = -1;
  private readonly vertexBuffers: (GPUBuffer | undefined)[] = new Array(8).fill(undefined);
  private indexBuffer: GPUBuffer | undefined;
  private readonly dynamicOffsets = new Uint32Array(1);

  /** Others may have drawn into the pass: nothing is taken as bound. */
  begin(pass: GPURenderPassEncoder) {
    this.pass = pass;
    this.pipeline = undefined;
    this.materialGroup = undefined;
    this.drawOffset = -1;
    this.vertexBuffers.fill(undefined);
    this.indexBuffer = undefined;
  }

  setPipeline(pipeline: GPURenderPipeline) {
    if (pipeline === this.pipeline) return;
    this.pipeline = pipeline;
    this.pass?.setPipeline(pipeline);
  }

  setMaterial(group: GPUBindGroup) {
    if (group === this.materialGroup) return;
    this.materialGroup = group;
    this.pass?.setBindGroup(1, group);
  }

  setDraw(group: GPUBindGroup, offset: number) {
    if (offset === this.drawOffset) return;
    this.drawOffset = offset;
    this.dynamicOffsets[0] = offset;
    this.pass?.setBindGroup(2, group, this.dynamicOffsets, 0, 1);
  }

  setVertexBuffer(slot: number, buffer: GPUBuffer) {
    if (buffer === this.vertexBuffers[slot]) return;
    this.vertexBuffers[slot] = buffer;
    this.pass?.setVertexBuffer(slot, buffer);
  }

  setIndexBuffer(buffer: GPUBuffer, format: GPUIndexFormat) {
    if (buffer === this.indexBuffer) return;
    this.indexBuffer = buffer;
    this.pass?.setIndexBuffer(buffer, format);
  }
}
