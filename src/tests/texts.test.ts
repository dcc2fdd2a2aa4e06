import { readdirSync, readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { loadTexts } from '../app/texts.ts';

test('every text that the code asks for is written', async () => {
  const texts = await loadTexts('en');
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => /(?<!\.test)\.ts$/.test(file));
  const asked = files.flatMap((file) =>
    [...readFileSync(`src/${file}`, 'utf8').matchAll(/(?<!`)\b(?:words|plural)\(\s*\w+,\s*'([^']+)'/g)].map(([, key]) =>
      key!.replace('{0}', 'other'),
    ),
  );
  expect(asked.filter((key) => !(key in texts))).toEqual([]);
});

test('whatever is said in English is said in German, with the same places to fill', () => {
  const read = (file: string): Record<string, string> => JSON.parse(readFileSync(`src/${file}`, 'utf8'));
  const placesOf = (text = '') => [...new Set(text.match(/(?<=\{)\d+(?=[:}])|\[\w+\]|\{[a-z]+\}/g))].sort().join();
  const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) => file.endsWith('texts.en.json'));
  const differing = files.flatMap((file) => {
    const [english, german] = [read(file), read(file.replace('.en.', '.de.'))];
    return Object.keys({ ...english, ...german }).filter(
      (key) => !english[key] || !german[key] || placesOf(english[key]) !== placesOf(german[key]),
    );
  });
  expect(differing).toEqual([]);
});
