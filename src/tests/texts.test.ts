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
