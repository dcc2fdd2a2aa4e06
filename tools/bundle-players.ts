import { mkdirSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, resolve } from 'node:path';
import { build, type Plugin } from 'vite';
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

/** Pages that a phone shows over the game. They lie in the app's package, from where browsers load no modules. */
const phonePages: Readonly<Record<string, string>> = {
  kestrune: 'src/sdk/loyalty/host-page.ts',
  'support-portal': 'src/sdk/support-portal/host-page.ts',
  'vip-chat': 'src/sdk/vip-chat/host-page.ts',
};

/** What is different for phones, whose engine runs plain scripts and knows no modules: each is one file, with all that it needs. */
export async function bundlePhones(phones: string, maps: string, mode: Mode = 'production'): Promise<void> {
  rmSync(phones, { recursive: true, force: true });
  const ofPages = Object.entries(phonePages).map(([page, file]) => [`client/${page}`, file] as const);
  for (const [name, file] of [...Object.entries(scripts), ...ofPages])
    await build({
      mode,
      logLevel: 'warn',
      plugins: [plainScript(name, file)],
      build: { outDir: resolve(phones), emptyOutDir: false, reportCompressedSize: false, chunkSizeWarningLimit: Infinity },
    });
  for (const page of Object.keys(phonePages)) writeFileSync(`${phones}/${page}.html`, plainPage(page));
  moveMaps(phones, maps);
}

function plainPage(name: string): string {
  const file = `local/pages/${name}.html`;
  const page = withParts(readFileSync(file, 'utf8'), file).replaceAll(/ *<script type="module">.*?<\/script>\n/gs, '');
  return page.replace('</body>', `  <script src="client/${name}.js"></script>\n  </body>`);
}

const plainScript = (name: string, file: string): Plugin => ({
  name: 'plain-script',
  enforce: 'post',
  config: ({ build }) => {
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
