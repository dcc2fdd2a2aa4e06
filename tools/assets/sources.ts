import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path/posix';
import { hash } from './kept.ts';

export const filesIn = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .map((file) => `${folder}/${file.replaceAll('\\', '/')}`)
    .sort();

/** Of types alone, nothing is left when the code runs. */
const imports = /^(?:import|export) (?!type\b)[^';=]*from '(\.[^']+)'/gm;

/** The source files as they are now; each is read once. */
export class Sources {
  readonly #files = new Map<string, { readonly sum: string; readonly imported: readonly string[] }>();

  readonly #hashes = new Map<string, string>();

  /** Changes with any of these files, and with whatever they import. */
  hashOf(files: readonly string[]): string {
    return hash(...files.map((file) => this.#withImports(file)));
  }

  #withImports(entry: string): string {
    const known = this.#hashes.get(entry);
    if (known) return known;
    const all = new Set([entry]);
    for (const file of all) for (const other of this.#read(file).imported) all.add(other);
    const sum = hash([...all].map((file) => file + this.#read(file).sum).join());
    this.#hashes.set(entry, sum);
    return sum;
  }

  #read(file: string) {
    const known = this.#files.get(file);
    if (known) return known;
    const text = existsSync(file) ? readFileSync(file, 'utf8') : '';
    const read = { sum: hash(text), imported: [...text.matchAll(imports)].map(([, path]) => join(dirname(file), path!)) };
    this.#files.set(file, read);
    return read;
  }
}
