/*
 * Reads the game's sources from `src` and names each file in which `notForOldEngines` finds
 * something, with the text around the first find.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { notForOldEngines } from './old-engines.ts';

/** What only the game's server and tests read. */
const isNotForPhones = /[./](test|testkit|stand-in|stories|art|face|scene|source)\.ts$|(^|\/)stand-in\/|^tests\//;

test('phones of 2020 can read every pattern of the game: kinds of letters are in `letters.ts`', () => {
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    (file) => file.endsWith('.ts') && !isNotForPhones.test(file),
  );
  // Only lines that begin as a comment are dropped; a comment behind code is still searched.
  const withoutComments = (file: string) => readFileSync(`src/${file}`, 'utf8').replace(/^ *(\/?\*|\/\/).*/gm, '');
  const unreadable = files.flatMap((file) => {
    const found = notForOldEngines(withoutComments(file));
    return found ? `${file}: ${found}` : [];
  });
  // The count keeps the test from passing when the filter lets hardly any file through.
  expect([unreadable, files.length > 1000]).toEqual([[], true]);
});
