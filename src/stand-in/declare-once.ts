const files = new Map<string, string>();

/** The file outside this folder that has called us. */
function caller(): string {
  const calls = (new Error().stack ?? '').split('\n').filter((line) => !line.includes('at async ')); // those only wait for an import
  const frames = calls.flatMap((line) => /.*\b((?:src|local|bench|tools)\/[^\s:?()]+\.ts)/.exec(line.replaceAll('\\', '/'))?.[1] ?? []);
  return frames.find((file) => !/^src\/stand-in\/[^.]+\.ts$/.test(file)) ?? frames.at(-1) ?? 'an unknown file';
}

/** Two features that choose the same name would overwrite each other's data. A test may replace what a feature has declared. */
export function declareOnce(kind: string, name: string, file = caller()): void {
  if (file.endsWith('.test.ts')) return;
  const first = files.get(`${kind} ${name}`) ?? file;
  if (first !== file) throw new Error(`The ${kind} "${name}" is declared twice: in ${first} and in ${file}. One needs another name.`);
  files.set(`${kind} ${name}`, file);
}
