/** What an open pass has bound: most of the time of a draw is spent on calls that change nothing. */
export class PassState {
  private _pass: GPURenderPassEncoder | undefined;
  private _pipeline: GPURenderPipeline | undefined;
  private _materialGroup: GPUBindGroup | undefined;
  private _drawOffset = -1;
  private readonly _vertexBuffers: (GPUBuffer | undefined)[] = new Array(8).fill(undefined);
  private _indexBuffer: GPUBuffer | undefined;
  private readonly _dynamicOffsets = new Uint32Array(1);

  /** Others may have drawn into the pass: nothing is taken as bound. */
  begin(pass: GPURenderPassEncoder) {
    this._pass = pass;
    this._pipeline = undefined;
    this._materialGroup = undefined;
    this._drawOffset = -1;
    this._vertexBuffers.fill(undefined);
    this._indexBuffer = undefined;
  }

  setPipeline(pipeline: GPURenderPipeline) {
    if (pipeline === this._pipeline) return;
    this._pipeline = pipeline;
    this._pass?.setPipeline(pipeline);
  }

  setMaterial(group: GPUBindGroup) {
    if (group === this._materialGroup) return;
    this._materialGroup = group;
    this._pass?.setBindGroup(1, group);
  }

  setDraw(group: GPUBindGroup, offset: number) {
    if (offset === this._drawOffset) return;
    this._drawOffset = offset;
    this._dynamicOffsets[0] = offset;
    this._pass?.setBindGroup(2, group, this._dynamicOffsets, 0, 1);
  }

  setVertexBuffer(slot: number, buffer: GPUBuffer) {
    if (buffer === this._vertexBuffers[slot]) return;
    this._vertexBuffers[slot] = buffer;
    this._pass?.setVertexBuffer(slot, buffer);
  }

  setIndexBuffer(buffer: GPUBuffer, format: GPUIndexFormat) {
    if (buffer === this._indexBuffer) return;
    this._indexBuffer = buffer;
    this._pass?.setIndexBuffer(buffer, format);
  }
}
