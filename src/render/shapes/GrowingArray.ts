/** Numbers that keep coming: a typed array that doubles when it is full. */
export class GrowingArray<T extends Float32Array | Float64Array | Uint32Array> {
  length = 0;
  private _room: T;

  constructor(private readonly _type: new (length: number) => T) {
    this._room = new _type(256);
  }

  /** What has been written so far, without a copy: it goes stale with the next push. */
  get view(): T {
    return this._room.subarray(0, this.length) as T;
  }

  at(index: number): number {
    return this._room[index];
  }

  set(index: number, value: number) {
    this._room[index] = value;
  }

  push(value: number) {
    if (this.length === this._room.length) this._grow(this.length + 1);
    this._room[this.length++] = value;
  }

  push3(x: number, y: number, z: number) {
    if (this.length + 3 > this._room.length) this._grow(this.length + 3);
    const { _room, length } = this;
    _room[length] = x;
    _room[length + 1] = y;
    _room[length + 2] = z;
    this.length += 3;
  }

  pushAll(values: ArrayLike<number>) {
    if (this.length + values.length > this._room.length) this._grow(this.length + values.length);
    this._room.set(values, this.length);
    this.length += values.length;
  }

  private _grow(needed: number) {
    const old = this._room;
    this._room = new this._type(Math.max(needed, old.length * 2));
    this._room.set(old);
  }
}
