import { spawnSync } from 'node:child_process';
import { RATE } from '../kit/samples.ts';
import { trimOpus } from './ogg.ts';

const PACKET = 960;
/** The encoder's own delay in samples. */
const DELAY = 312;
/** A loop is encoded between some of its end and some of its start, so that its seam sounds like its middle. */
const RUN_UP = 4 * PACKET;
const RUN_OUT = 640;

/** Ogg Opus at 64 kb/s. */
export function encodeOpus(channels: readonly Float32Array[], loop: boolean): Buffer {
  const length = channels[0].length;
  const rest = (DELAY + RUN_UP + length + RUN_OUT) % PACKET;
  const before = loop ? RUN_UP + PACKET - rest : 0;
  const after = loop ? RUN_OUT : 0;
  const samples = new Float32Array((before + length + after) * channels.length);
  for (let i = 0, to = 0; i < before + length + after; i++) {
    for (const channel of channels) samples[to++] = channel[(i + length - before) % length];
  }
  const raw = `-f f32le -ar ${RATE} -ac ${channels.length} -i pipe:0`;
  const opus = '-c:a libopus -b:a 64k -apply_phase_inv 0 -map_metadata -1 -flags +bitexact -fflags +bitexact';
  const file = ffmpeg(`${raw} ${opus} -f ogg pipe:1`, samples);
  if (loop) trimOpus(file, before, after);
  return file;
}

export function decodeOpus(file: Buffer, channels: number): Float32Array[] {
  const bytes = ffmpeg(`-i pipe:0 -f f32le -ac ${channels} pipe:1`, file);
  const samples = new Float32Array(bytes.buffer, bytes.byteOffset, bytes.length / 4);
  return Array.from({ length: channels }, (_, c) =>
    Float32Array.from({ length: samples.length / channels }, (_, i) => samples[i * channels + c]),
  );
}

function ffmpeg(options: string, input: Uint8Array | Float32Array): Buffer {
  const { error, status, stdout, stderr } = spawnSync('ffmpeg', ['-v', 'error', ...options.split(' ')], {
    input: new Uint8Array(input.buffer, input.byteOffset, input.byteLength),
    maxBuffer: 2 ** 28,
  });
  if (error) throw new Error('makeSounds needs ffmpeg with libopus', { cause: error });
  if (status) throw new Error(`ffmpeg: ${stderr}`);
  // A copy of its own starts where floats may start.
  return Buffer.from(Uint8Array.from(stdout).buffer);
}
