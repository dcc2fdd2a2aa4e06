/** Kinds that move to the other side instead of being copied. Not every platform has all of them. */
const moving = [
  'ArrayBuffer',
  'AudioData',
  'ImageBitmap',
  'VideoFrame',
  'OffscreenCanvas',
  'MessagePort',
  'ReadableStream',
  'WritableStream',
  'TransformStream',
] as const;

/** All within a value that is to be moved when the value is posted to another context: each once, or posting fails. */
export const collectTransferables = (value: unknown): Transferable[] => [...new Set(transferablesIn(value))];

function transferablesIn(value: unknown): Transferable[] {
  if (typeof value !== 'object' || value === null) return [];
  if (ArrayBuffer.isView(value)) return [value.buffer as ArrayBuffer];
  const isMoving = moving.some((name) => {
    const kind = (globalThis as Record<string, unknown>)[name];
    return typeof kind === 'function' && value instanceof kind;
  });
  return isMoving ? [value as Transferable] : Object.values(value).flatMap(transferablesIn);
}
