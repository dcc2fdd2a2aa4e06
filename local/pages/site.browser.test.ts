/*
 * Bundles the players' files into a temporary folder, looks through their source maps for sources
 * that don't belong there, and then serves the bundle to play a spin with it. The maps name the
 * sources that went in, which the bundled code itself need not show.
 */
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, inject, onTestFinished } from 'vitest';
import { test } from '../../tools/browser-test.ts';
import { bundlePlayers } from '../../tools/bundle-players.ts';
import { play, tile } from '../../tools/player.ts';
import { openDoor } from '../../tools/serve.ts';

test('the files for players hold no stand-ins, and play', async ({ page, server }) => {
  const folder = mkdtempSync(join(tmpdir(), 'players-'));
  const [players, maps] = [join(folder, 'players'), join(folder, 'maps')];
  await bundlePlayers(players, maps, 'acceptance');
  const door = await openDoor(players, inject('client'), server.url); // the assets are made as they are asked for
  // Runs after a failed expectation too. The door closes before the folder it serves is removed.
  onTestFinished(async () => {
    await door.close();
    rmSync(folder, { recursive: true });
  });

  const foreign = readdirSync(maps, { recursive: true, encoding: 'utf8' })
    .filter((file) => file.endsWith('.map'))
    .flatMap((file) => (JSON.parse(readFileSync(join(maps, file), 'utf8')) as { readonly sources: readonly string[] }).sources)
    .filter((source) => /\blocal\/(?!pages\/(site\.ts|edition\.ts|[\w-]+\.html))|stand-in/.test(source));
  expect(foreign).toEqual([]);

  const player = await play(page, `${door.url}index.html`);
  await server.control.force(await player.me(), 'nothing'); // by chance, a bonus game would wait to be played
  await player.tap(tile('OLD TOWN CLASSIC'));
  await player.tap('//spinBtn[.//spinLook[@state = "spin"]]');
  await player.see('//spinLook[@state = "spin"]');
  expect(player.faults.filter((line) => !line.includes('PaymentService'))).toEqual([]); // only stand-ins sell here
});
