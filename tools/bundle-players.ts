import { copyFileSync, mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { build, type Plugin } from 'vite';
import { build as app } from '../src/native/build.ts';
import type { Market } from '../src/native/editions.ts';
import { packageRoot } from './app-package.ts';
import { notForOldEngines } from './old-engines.ts';
import { scripts, withParts } from './scripts-plugin.ts';

type Mode = 'production' | 'acceptance';

/**
 * The client as players get it, without its assets. What leads from it back to the sources stays apart: it is for
 * developers. In the mode "acceptance", tests can find what is on the screen.
 */
export async function bundlePlayers(players: string, maps: string, mode: Mode = 'production'): Promise<void> {
  await build({ mode, logLevel: 'warn', build: { outDir: resolve(players) } });
  renameSync(`${players}/site.html`, `${players}/index.html`);
  rmSync(maps, { recursive: true, force: true });
  moveMaps(players, maps);
}

/** Pages that an app shows over the game. They lie in its package, from where browsers load no modules. */
const overlays: Readonly<Record<string, string>> = {
  kestrune: 'src/sdk/loyalty/host-page.ts',
  'support-portal': 'src/sdk/support-portal/host-page.ts',
  'vip-chat': 'src/sdk/vip-chat/host-page.ts',
};

/**
 * The scripts and pages of an app's package. Phones have no browser, and their engine knows no modules, so each script is one
 * plain file with all that it needs.
 */
export async function bundleApp(folder: string, maps: string, store: Market, mode: Mode = 'production'): Promise<void> {
  rmSync(folder, { recursive: true, force: true });
  const pages = `${folder}/${packageRoot(store)}`;
  const ofGame = Object.entries(scripts).map(([name, file]) => [folder, name, file] as const);
  const ofPages = Object.entries(overlays).map(([page, file]) => [pages, `client/${page}`, file] as const);
  for (const [to, name, file] of [...ofGame, ...ofPages]) await bundleScript(to, name, file, mode, store);
  for (const page of Object.keys(overlays)) writeFileSync(`${pages}/${page}.html`, plainPage(page));
  writeFileSync(`${pages}/captcha.html`, captchaPage());
  mkdirSync(`${pages}/assets/configs`, { recursive: true });
  copyFileSync('assets/stills/login_assets.json', `${pages}/assets/configs/login_assets.json`);
  moveMaps(folder, maps);
}

/** A script that shows whether a host draws, to be run in the place of the game. */
export async function bundleSmokeTest(folder: string): Promise<void> {
  await bundleScript(folder, 'smoke-test', 'src/native/smoke-test.ts', 'production');
  rmSync(`${folder}/smoke-test.js.map`);
}

async function bundleScript(folder: string, name: string, file: string, mode: Mode, store?: Market): Promise<void> {
  await build({
    mode,
    logLevel: 'warn',
    define: { 'import.meta.env.APP_STORE': JSON.stringify(store) },
    plugins: [plainScript(name, file)],
    build: { outDir: resolve(folder), emptyOutDir: false, reportCompressedSize: false, chunkSizeWarningLimit: Infinity },
  });
  const unreadable = notForOldEngines(readFileSync(`${folder}/${name}.js`, 'utf8'));
  if (unreadable) throw new Error(`${file}: phones of 2020 can't read "${unreadable}", and with it the whole script.`);
}

function plainPage(name: string): string {
  const file = `local/pages/${name}.html`;
  const page = withParts(readFileSync(file, 'utf8'), file).replaceAll(/ *<script type="module">.*?<\/script>\n/gs, '');
  return page.replace('</body>', `  <script src="client/${name}.js"></script>\n  </body>`);
}

const captchaPage = () =>
  Object.entries(app.captcha).reduce(
    (page, [name, value]) => page.replace(new RegExp(`(name="captcha-${name}" content=)".*?"`), `$1"${value}"`),
    readFileSync('local/pages/captcha.html', 'utf8'),
  );

const plainScript = (name: string, file: string): Plugin => ({
  name: 'plain-script',
  enforce: 'post',
  config: ({ build }) => {
    build!.target = 'es2020';
    const options = build!.rolldownOptions!;
    options.input = { [name]: resolve(file) };
    options.output = { format: 'iife', codeSplitting: false, entryFileNames: '[name].js', keepNames: true };
    options.checks = { ...options.checks, emptyImportMeta: false }; // only pages load parts by the address of their script
  },
  generateBundle(_, bundle) {
    for (const [name, { type }] of Object.entries(bundle)) if (type === 'asset' && !name.endsWith('.map')) delete bundle[name]; // pages have it
  },
});

function moveMaps(from: string, to: string): void {
  for (const file of readdirSync(from, { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('.map'))) {
    mkdirSync(dirname(`${to}/${file}`), { recursive: true });
    renameSync(`${from}/${file}`, `${to}/${file}`);
  }
}
