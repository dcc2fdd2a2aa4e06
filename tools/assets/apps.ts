import { execFile } from 'node:child_process';
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { promisify } from 'node:util';
import { editions, type Market } from '../../src/native/editions.ts';
import { AppPackage, archiveOf } from '../app-package.ts';
import type { AssetFile } from './package-files.ts';
import type { AssetSite } from './site.ts';

/** The packages of apps as players get them, for `phone.html?host=stranger`. Each is bundled once, when somebody asks for it. */
export class Apps {
  readonly #folders: string[] = [];
  readonly #packages = new Map<string, Promise<AppPackage>>();

  constructor(private readonly site: () => Promise<AssetSite>) {}

  /** `<store>/<file>`. Below `updates` every version is the same game. */
  async file(path: string): Promise<AssetFile | undefined> {
    const [, store = '', name = ''] = /^(\w+)\/(.*)/.exec(path) ?? [];
    if (!Object.hasOwn(editions, store)) return undefined;
    const app = await this.#packageOf(store as Market);
    const [, updated] = /^updates\/[\d.]+(?:\.|\/)(.+)/.exec(name) ?? [];
    return updated === 'zip' ? archiveOf(app.update) : updated ? app.update[updated] : app.file(name);
  }

  #packageOf(store: Market): Promise<AppPackage> {
    const known = this.#packages.get(store) ?? this.#bundle(store);
    this.#packages.set(store, known);
    known.catch(() => this.#packages.delete(store)); // whoever asks next tries again
    return known;
  }
  async #bundle(store: Market): Promise<AppPackage> {
    const folder = mkdtempSync(join(tmpdir(), 'app-'));
    this.#folders.push(folder);
    await promisify(execFile)(process.execPath, ['--import', 'tsx', 'tools/bundle-app.ts', folder, store]);
    return new AppPackage(`${folder}/app`, await this.site(), store);
  }

  close(): void {
    for (const folder of this.#folders) rmSync(folder, { recursive: true, force: true });
  }
}
