/*
 * Joins small pieces of source into the text of one file and counts what `slippedIntroductions`
 * reports: one line when the introduction has imports on both sides, otherwise none.
 */
import { expect, test } from 'vitest';
import { slippedIntroductions } from './introductions.ts';

const imports = ["import {\n  a,\n} from './a.ts';\n", "import { b } from './b.ts';\n"] as const;
const introduction = '/**\n * What **all** of this is for.\n */\n';

test.each([
  ['between two imports', [imports[0], introduction, imports[1]], 1],
  ['there with an empty line', [imports[0], introduction, '\n', imports[1]], 1],
  ['before them', [introduction, '\n', ...imports], 0],
  ['after them, above the first declaration', [...imports, '\n', introduction, 'export const c = a + b;\n'], 0],
])('an introduction %s', (_, lines, found) => {
  expect(slippedIntroductions(new Map([['src/c.ts', lines.join('')]]))).toHaveLength(found);
});
