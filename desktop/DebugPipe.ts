import type { Readable, Writable } from 'node:stream';

interface Reply {
  id?: number;
  method?: string;
  params?: Record<string, unknown>;
  result?: Record<string, unknown>;
  error?: { message: string };
}

interface Waiting {
  resolve: (result: Record<string, unknown>) => void;
  reject: (error: Error) => void;
}

/**
 * Speaks to the browser through the two pipes it was started with: JSON texts, each ended by a zero byte.
 * The browser ends by itself when the pipes break, so a host that dies takes its window along.
 */
export class DebugPipe {
  onEvent?: (method: string, params: Record<string, unknown>) => void;

  private readonly _waiting = new Map<number, Waiting>();
  private _lastId = 0;
  private _rest = '';
  private _ended = false;

  constructor(
    private readonly _output: Writable,
    input: Readable,
  ) {
    input.setEncoding('utf8');
    input.on('data', (text: string) => this._read(text));
    input.on('close', () => this._end());
    // A browser that has gone shows in the closed input; a late write has nobody left to tell.
    input.on('error', () => this._end());
    _output.on('error', () => this._end());
  }

  send(method: string, params: Record<string, unknown> = {}): Promise<Record<string, unknown>> {
    if (this._ended) return Promise.reject(new Error(`DebugPipe ${method}: the browser has ended`));
    const id = ++this._lastId;
    this._output.write(`${JSON.stringify({ id, method, params })}\0`);
    return new Promise((resolve, reject) => this._waiting.set(id, { resolve, reject }));
  }

  private _read(text: string): void {
    const messages = (this._rest + text).split('\0');
    this._rest = messages.pop() ?? '';
    for (const message of messages) this._receive(JSON.parse(message) as Reply);
  }

  private _receive({ id, method, params, result, error }: Reply): void {
    if (method) this.onEvent?.(method, params ?? {});
    if (id === undefined) return;
    const waiting = this._waiting.get(id);
    this._waiting.delete(id);
    if (error) waiting?.reject(new Error(`DebugPipe: ${error.message}`));
    else waiting?.resolve(result ?? {});
  }

  private _end(): void {
    this._ended = true;
    for (const { reject } of this._waiting.values()) reject(new Error('DebugPipe: the browser has ended'));
    this._waiting.clear();
  }
}
