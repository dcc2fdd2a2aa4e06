import { existsSync, readFileSync } from 'node:fs';

/** What a file of the bundle holds, if it is the script of a phone. */
export function readHost(file: string): string | undefined {
  const script = /[\\/]native-[\w-]{8}\.js$/.test(file) && existsSync(file) && readFileSync(file, 'utf8');
  return script && script.includes('__preloadResource') ? script : undefined;
}

/** Runs another script before this one. Through the debugger it would come too late whenever the machine is busy. */
export const beginningWith = (first: string, script: string): string =>
  `import "data:text/javascript,${encodeURIComponent(first)}";\n${script}`;
