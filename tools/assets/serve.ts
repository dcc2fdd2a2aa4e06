/**
 * Assets in the development server. The drawings are loaded through the server, which reads again only what has changed.
 * Where nothing will change, as in tests, the first files' process goes on to answer: it reads them in half the time.
 */

import { readFile } from 'node:fs/promises';
import type { IncomingMessage, ServerResponse } from 'node:http';
import { extname, relative, resolve } from 'node:path';
import { setTimeout as delay } from 'node:timers/promises';
import { createServerModuleRunner, normalizePath, type ViteDevServer } from 'vite';
import type { EvaluatedModuleNode, ModuleRunner } from 'vite/module-runner';
import type { TextureSet } from '../../src/engine/content/package.ts';
import { Apps } from './apps.ts';
import { FirstFiles } from './first-files.ts';
import { dropUnused } from './kept.ts';
import type { AssetFile } from './package-files.ts';
import type { AssetSite } from './site.ts';

const contentTypes: Readonly<Record<string, string>> = {
  '.json': 'application/json',
  '.webp': 'image/webp',
  '.png': 'image/png',
  '.ogg': 'audio/ogg',
  '.mp3': 'audio/mpeg',
  '.txt': 'text/plain; charset=utf-8',
  '.js': 'text/javascript',
  '.html': 'text/html; charset=utf-8',
};
/** Files that are found by their name, so that a new one counts although nobody imports it. */
const gathered = /\/(art|face|look)\.ts$|\.scene\.ts$|^assets\/packages\//;
/** A change in these shows in the running game; any other reloads the page. */
const drawings = /^assets\/|[./](art|face)\.ts$/;
const mayShow = /^(assets|src)\/.*(?<!\.test)\.ts$/;
/** With `ASSETS_AHEAD=1`, and without a request for so long, the cache is filled with what nobody has asked for yet. */
const quietMs = 3000;
/** After so long without a request the first page has all it needs, and the server can read everything for itself. */
const restMs = 10_000;

/** Answers `/assets/`. Gives what stops it. */
export function serveAssets(server: ViteDevServer): () => Promise<void> {
  const { logger } = server.config;
  const runner = createServerModuleRunner(server.environments.ssr, { hmr: false, sourcemapInterceptor: false });
  const complain = ({ message }: Error) => logger.error(message);
  const isWatching = server.config.server.watch !== null;
  process.env['PICTURES_SOON'] = 'yes'; // before the tools are loaded, here and in the first files' process
  let freeCores: (() => Promise<void>) | undefined;
  const load = async (): Promise<AssetSite> => {
    const tools: typeof import('./site.ts') = await runner.import(resolve('tools/assets/site.ts'));
    freeCores = tools.freeCores;
    const site = new tools.AssetSite();
    void site.catalogue.then(({ problems }) => problems.forEach(complain), complain);
    return site;
  };
  let loaded: Promise<AssetSite> | undefined;
  const site = () => (loaded ??= load());
  let first: FirstFiles | undefined = new FirstFiles();

  let [askedAt, isStopped] = [0, false];
  const seenSets = new Set<number>();
  const caching = isWatching ? 'no-cache' : 'max-age=3600';
  const fillCache = async (set: TextureSet) => {
    for (let i = 0; ; i++) {
      do await delay(50, undefined, { ref: false });
      while (Date.now() < askedAt + quietMs);
      const job = isStopped ? undefined : (await (await site()).jobs([set]))[i];
      if (!job) return;
      await job().catch(() => {}); // Whoever asks for it is told.
    }
  };

  const answer = async (response: ServerResponse, path: string, file: AssetFile | undefined) => {
    if (!file) return void response.writeHead(404).end();
    const bytes = typeof file === 'string' ? await readFile(file) : file;
    const type = contentTypes[extname(path)] ?? 'application/octet-stream';
    response.writeHead(200, { 'Content-Type': type, 'Content-Length': bytes.length, 'Cache-Control': caching }).end(bytes);
  };
  const pathOf = ({ url }: IncomingMessage) => decodeURIComponent(new URL(url!, 'http://assets').pathname.slice(1));
  const fail = (response: ServerResponse, error: unknown) => {
    complain(error as Error);
    response.writeHead(500, { 'Content-Type': contentTypes['.txt'] }).end((error as Error).message);
  };

  const apps = new Apps(site);
  server.middlewares.use('/app', (request, response) => {
    const path = pathOf(request);
    apps
      .file(path)
      .then((file) => answer(response, path, file))
      .catch((error: unknown) => fail(response, error));
  });

  server.middlewares.use('/assets', async (request, response) => {
    askedAt = Date.now();
    try {
      const path = pathOf(request);
      const file = await (first?.isThere ? first : await site()).file(path);
      await answer(response, path, file);
      if (!file) return;

      const set = path.endsWith('.wbip') ? parseInt(path) : undefined;
      if (!set || seenSets.has(set) || process.env['ASSETS_AHEAD'] !== '1') return;
      seenSets.add(set);
      fillCache(set as TextureSet).catch(complain);
    } catch (error) {
      fail(response, error);
    }
  });

  if (isWatching) {
    watch(server, runner, () => (loaded = undefined));
    let isChanged = false;
    server.watcher.on('all', (_, path) => void (isChanged ||= mayShow.test(normalizePath(relative('.', path)))));
    const takeOver = async () => {
      const { catalogue } = await site();
      await catalogue;
      const before = first;
      first = undefined; // a file that is asked for while it ends would never come
      await before?.end();
      if (isChanged) server.ws.send({ type: 'full-reload' });
    };
    const waiting = setInterval(() => {
      if (!isChanged && (askedAt === 0 || Date.now() < askedAt + restMs)) return;
      clearInterval(waiting);
      takeOver().catch(complain);
    }, 500).unref();
    setTimeout(dropUnused, 60_000).unref();
  }
  return async () => {
    isStopped = true;
    apps.close();
    await first?.end();
    await freeCores?.();
  };
}

/** Forgets what was made from a file that changes, and tells the page. */
function watch({ watcher, environments, ws }: ViteDevServer, { evaluatedModules }: ModuleRunner, forgetSite: () => void): void {
  let timer: NodeJS.Timeout | undefined;
  let needsReload = false;
  const tellPage = () => {
    ws.send(needsReload ? { type: 'full-reload' } : { type: 'custom', event: 'assets' });
    needsReload = false;
  };
  watcher.add(['assets', 'src'].map((folder) => resolve(folder)));
  watcher.on('all', (event, path) => {
    const file = normalizePath(relative('.', path));
    const all = [...evaluatedModules.idToModuleMap.values()];
    const isNew = event === 'add' && gathered.test(file);
    const stale = new Set<EvaluatedModuleNode>(
      isNew
        ? all.filter((module) => module.file.startsWith(normalizePath(resolve('src'))))
        : evaluatedModules.getModulesByFile(normalizePath(path)),
    );
    if (stale.size === 0) return;
    environments.ssr.moduleGraph.onFileChange(normalizePath(path)); // by itself it does so a moment too late
    for (const module of stale) {
      for (const importer of all) if (module.importers.has(importer.id)) stale.add(importer);
      evaluatedModules.invalidateModule(module);
    }
    forgetSite();
    needsReload ||= isNew || !drawings.test(file);
    clearTimeout(timer);
    timer = setTimeout(tellPage, 20); // editors and git change several files at once
  });
}
