import { spawn } from 'node:child_process';
import { readdirSync, readFileSync } from 'node:fs';
import { wrongImports } from './imports.ts';

interface Result {
  readonly ok: boolean;
  readonly output: string;
}

const bin =
  (name: string, ...args: readonly string[]) =>
  (): Promise<Result> =>
    new Promise((done) => {
      const run = spawn('npx', ['--no-install', name, ...args], {
        shell: process.platform === 'win32',
        env: { ...process.env, FORCE_COLOR: '1' },
      });
      let output = '';
      for (const stream of [run.stdout, run.stderr]) stream.on('data', (data) => (output += data));
      // Not 'close': a server that outlives its tests would hold the output open for ever.
      run.on('exit', (code) => setTimeout(() => done({ ok: code === 0, output }), 200));
    });

async function imports(): Promise<Result> {
  const files = ['src', 'local'].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((file) => file.endsWith('.ts'))
      .map((file) => `${folder}/${file.replaceAll('\\', '/')}`),
  );
  const wrong = wrongImports(new Map(files.map((file) => [file, readFileSync(file, 'utf8')])));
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
console.log(summary.join('\n'));
process.exit();
