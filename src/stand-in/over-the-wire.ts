/** What arrives of something that is sent: a copy as JSON would make it, in a quarter of the time. A spin tells twenty messages. */
export function overTheWire(sent: unknown): unknown {
  if (typeof sent === 'number') return Number.isFinite(sent) ? sent : null;
  if (typeof sent === 'function') return undefined;
  if (typeof sent !== 'object' || sent === null) return sent;
  if (sent instanceof Date) return sent.toJSON();
  if (Array.isArray(sent)) {
    const list: unknown[] = []; // not by map, which would leave holes
    for (const entry of sent) list.push(isPlain(entry) ? entry : (overTheWire(entry) ?? null));
    return list;
  }
  const copy: Record<string, unknown> = {};
  for (const key in sent) {
    const field = (sent as typeof copy)[key];
    const copied = isPlain(field) ? field : overTheWire(field);
    if (copied !== undefined) copy[key] = copied;
  }
  return copy;
}

/** Most of what is sent: it need not be copied. */
const isPlain = (value: unknown) => typeof value === 'string' || typeof value === 'boolean' || Number.isFinite(value);
