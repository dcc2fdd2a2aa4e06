import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path/posix';

const filesIn = (folder: string) =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => `${folder}/${file.replaceAll('\\', '/')}`);

/** Of types alone, nothing is left when the code runs. */
const imports = /^(?:import|export) (?!type\b)[^';]*'(\.[^']+)'/gm;

/** Every file that has a say in how the assets look, with its text: the tools, all scenes, and whatever these import. */
export function sourcesOfAssets(): Map<string, string> {
  const sources = new Map<string, string>();
  const add = (file: string): void => {
    if (sources.has(file) || !existsSync(file)) return;
    const text = readFileSync(file, 'utf8');
    sources.set(file, text);
    for (const [, path] of text.matchAll(imports)) add(join(dirname(file), path!));
  };
  [
    'tools/assets/build.ts',
    'tools/assets/compose.ts',
    'tools/fonts.ts',
    ...filesIn('src').filter((file) => file.endsWith('.scene.ts')),
  ].forEach(add);
  // Their scenes load them by number.
  filesIn('src/machines')
    .filter((file) => file.endsWith('.ts') && !file.endsWith('.test.ts'))
    .forEach(add);
  return sources;
}
