interface Cut {
  /** The last part holds the rest of the text. */
  readonly count?: number;
  readonly omitEmpty?: boolean;
}

/** Cuts a text at any of the separators; where two fit, the first of the list counts. */
export function split(
  text: string,
  separators: readonly string[] = [' ', '\t', '\r', '\n'],
  { count = Infinity, omitEmpty = false }: Cut = {},
): string[] {
  const parts: string[] = [];
  const separatorAt = (at: number) => separators.find((one) => one && text.startsWith(one, at))?.length ?? 0;
  let from = 0;
  for (let at = 0; at < text.length && parts.length < count - 1; at += separatorAt(at) || 1) {
    const length = separatorAt(at);
    if (!length) continue;
    if (at > from || !omitEmpty) parts.push(text.slice(from, at));
    from = at + length;
  }
  if (omitEmpty) while (separatorAt(from)) from += separatorAt(from);
  if (count > 0 && (from < text.length || !omitEmpty)) parts.push(text.slice(from));
  return parts;
}

/** -1, 0 or 1 by the codes of the characters, the same in all languages; what is missing comes first. */
export function compare(one: string | undefined, other: string | undefined, ignoreCase = false): number {
  const [a = '', b = ''] = ignoreCase ? [one?.toLowerCase(), other?.toLowerCase()] : [one, other];
  if (a === b) return Number(one !== undefined) - Number(other !== undefined);
  return a < b ? -1 : 1;
}

/** "%hh:%mm" of a time in milliseconds; days (%dd), hours, minutes and seconds (%ss) have two digits or more. */
export const timeSpan = (ms: number, pattern: string): string => {
  const parts: Readonly<Record<string, number>> = {
    dd: ms / 86_400_000,
    hh: (ms / 3_600_000) % 24,
    mm: (ms / 60_000) % 60,
    ss: (ms / 1000) % 60,
  };
  return pattern.replace(/%(dd|hh|mm|ss)/g, (_, name: string) => String(Math.trunc(parts[name]!)).padStart(2, '0'));
};
