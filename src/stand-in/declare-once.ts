const files = new Map<string, string>();

/** The file outside this folder that has called us. */
function caller(): string {
  const { prepareStackTrace } = Error;
  let calls: readonly NodeJS.CallSite[] = [];
  // A trace in words would need the source map of each file that has called, and hundreds declare something while the game is read.
  Error.prepareStackTrace = (_, sites) => (calls = sites);
  void new Error().stack;
  Error.prepareStackTrace = prepareStackTrace;
  const callers = calls.flatMap((call) => {
    const file = call.isAsync() ? undefined : call.getFileName(); // those only wait for an import
    return file ? (/.*\b((?:src|local|bench|tools)\/[^\s:?()]+\.ts)/.exec(file.replaceAll('\\', '/'))?.[1] ?? []) : [];
  });
  return callers.find((file) => !/^src\/stand-in\/[^.]+\.ts$/.test(file)) ?? callers.at(-1) ?? 'an unknown file';
}

/** Two features that choose the same name would overwrite each other's data. A test may replace what a feature has declared. */
export function declareOnce(kind: string, name: string, file = caller()): void {
  if (file.endsWith('.test.ts')) return;
  const first = files.get(`${kind} ${name}`) ?? file;
  if (first !== file) throw new Error(`The ${kind} "${name}" is declared twice: in ${first} and in ${file}. One needs another name.`);
  files.set(`${kind} ${name}`, file);
}
