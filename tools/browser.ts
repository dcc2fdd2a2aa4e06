import { spawnSync } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { delimiter, join } from 'node:path';
import { type Browser, chromium } from 'playwright-core';

/** The first has no window and no pages of its own, and so takes a third less time. */
const names = ['chromium-headless-shell', 'chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];

function onPath(...programs: readonly string[]): string | undefined {
  const places = programs.flatMap((name) => (process.env['PATH'] ?? '').split(delimiter).map((folder) => join(folder, name)));
  return places.find((place) => {
    try {
      accessSync(place, constants.X_OK);
      return true;
    } catch {
      return false;
    }
  });
}

/** From Debian's packages, where that is possible: a fresh machine then runs all tests. */
function install(...packages: readonly string[]): void {
  if (process.getuid?.() !== 0 || spawnSync('apt-get', ['--version']).status !== 0) return;
  console.log(`Installing ${packages.join(', ')} …`);
  const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
  for (const args of [['update'], ['install', '-y', '--no-install-recommends', ...packages]])
    spawnSync('apt-get', args, { stdio: ['ignore', 'ignore', 'inherit'], env });
}

/** The browser that tests and pictures use: named in CHROMIUM, on the PATH, or installed from Debian's packages. */
export function findChromium(): string {
  const known = process.env['CHROMIUM'] ?? onPath(...names);
  if (known) return known;
  install('chromium-headless-shell');
  const installed = onPath(...names);
  if (installed) return installed;
  throw new Error('The browser tests need Chromium. Install it (on Debian: apt-get install chromium), or name it in CHROMIUM.');
}

/** Each program that the other browsers need, with Debian's package that has it. */
const others = { 'xvfb-run': 'xvfb', xauth: 'xauth', 'firefox-esr': 'firefox-esr', WebKitWebDriver: 'webkit2gtk-driver' };

export function findOtherBrowsers(): void {
  const missing = () => Object.entries(others).flatMap(([program, debian]) => (onPath(program) ? [] : debian));
  if (missing().length > 0) install(...missing());
  if (missing().length > 0) throw new Error(`The tests in Firefox and WebKit need these packages of Debian: ${missing().join(', ')}.`);
}

/** Chromium without a window, with WebGL drawn by the processor, so that it runs on machines without a graphics card. */
export const launch = (...own: readonly string[]): Promise<Browser> =>
  chromium.launch({
    executablePath: findChromium(),
    args: [
      '--use-angle=swiftshader',
      '--enable-unsafe-swiftshader',
      '--disable-background-networking',
      '--autoplay-policy=no-user-gesture-required',
      ...own,
    ],
  });

/** For browsers that live a minute: their best compiler would work longer than it saves. */
export const withoutBestCompiler = '--js-flags=--no-turbofan';
