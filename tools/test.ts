import { spawn } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { wrongImports } from './imports.ts';
import { slippedIntroductions } from './introductions.ts';

interface Result {
  readonly ok: boolean;
  readonly output: string;
}

/** Milliseconds: a check that takes longer is stopped, and shows how far it has come. */
const patience = 40 * 60_000;

const bin =
  (name: string, ...args: readonly string[]) =>
  (): Promise<Result> =>
    new Promise((done) => {
      const run = spawn(join('node_modules', '.bin', name), args, {
        timeout: patience,
        shell: process.platform === 'win32',
        env: { ...process.env, FORCE_COLOR: '1' },
      });
      let output = '';
      for (const stream of [run.stdout, run.stderr]) stream.on('data', (data) => (output += data));
      // Not 'close': what a stopped check leaves behind would hold the output open for ever.
      run.on('exit', (code) => setTimeout(() => done({ ok: code === 0, output }), 200));
    });

async function imports(): Promise<Result> {
  const files = ['src', 'local', 'assets'].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((file) => file.endsWith('.ts'))
      .map((file) => `${folder}/${file.replaceAll('\\', '/')}`),
  );
  const sources = new Map(files.map((file) => [file, readFileSync(file, 'utf8')]));
  const wrong = [...wrongImports(sources), ...slippedIntroductions(sources)];
  return { ok: wrong.length === 0, output: wrong.join('\n') };
}

/** Groups run one after the other, the quick ones first; what stands in one group runs side by side. */
const groups: readonly Readonly<Record<string, () => Promise<Result>>>[] = [
  { types: bin('tsc'), lint: bin('oxlint'), format: bin('oxfmt', '--check', '.'), imports },
  { unit: bin('vitest', 'run', '--project', 'unit', '--silent=passed-only') },
  { browser: bin('vitest', 'run', '--project', 'browser', '--silent=passed-only') },
];

const wanted = process.argv.slice(2);
const unknown = wanted.filter((name) => !groups.some((group) => name in group));
if (unknown.length)
  throw new Error(`There is no check "${unknown[0]}". There are: ${groups.flatMap((group) => Object.keys(group)).join(', ')}.`);

const summary: string[] = [];
for (const group of groups) {
  const chosen = Object.entries(group).filter(([name]) => wanted.length === 0 || wanted.includes(name));
  if (chosen.length > 0) console.log(`Checking ${chosen.map(([name]) => name).join(', ')} …`);
  await Promise.all(
    chosen.map(async ([name, run]) => {
      const began = Date.now();
      const { ok, output } = await run();
      if (!ok) {
        console.log(`\n── ${name} ──\n${output.trim()}\n`);
        process.exitCode = 1;
      }
      summary.push(`${ok ? '✓' : '✗'} ${name.padEnd(8)} ${((Date.now() - began) / 1000).toFixed(1).padStart(6)} s`);
    }),
  );
}
console.log(`\n${summary.join('\n')}`);
process.exit();
