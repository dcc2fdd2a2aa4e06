import { sum } from '../../runtime/numbers.ts';

/**
 * How bytes travel: any number of frames back to back, each of them
 *
 *   type (4 bytes) · length of the payload (4 bytes) · payload
 *
 * with big-endian numbers. A WebSocket message or an answer holds whole frames only.
 */
export interface Frame {
  readonly type: number;
  readonly payload: Uint8Array;
}
export const frameTypes = { close: 0, text: 1, compressed: 2 } as const;

const head = 8;

export function encode(frames: readonly Frame[]): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(sum(frames.map(({ payload }) => head + payload.length)));
  const view = new DataView(bytes.buffer);
  let at = 0;
  for (const { type, payload } of frames) {
    view.setInt32(at, type);
    view.setInt32(at + 4, payload.length);
    bytes.set(payload, at + head);
    at += head + payload.length;
  }
  return bytes;
}

/** All complete frames. What is left behind the last of them is dropped. */
export function decode(bytes: Uint8Array): Frame[] {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  const frames: Frame[] = [];
  for (let at = 0; at + head <= bytes.length;) {
    const length = view.getInt32(at + 4);
    if (length < 0) throw new RangeError(`A frame cannot have ${length} bytes.`);
    const end = at + head + length;
    if (end > bytes.length) break;
    frames.push({ type: view.getInt32(at), payload: bytes.subarray(at + head, end) });
    at = end;
  }
  return frames;
}
