import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.unstubAllGlobals();
  vi.resetModules();
});

/** What an engine without tables of letters does with such a pattern. */
class PlainRegExp extends RegExp {
  constructor(pattern: string, flags: string) {
    if (pattern.includes(String.raw`\p{`)) throw new SyntaxError('Invalid property name');
    super(pattern, flags);
  }
}

test.each(['with', 'without'])('an engine %s tables of letters tells good names from bad ones', async (how) => {
  if (how === 'without') vi.stubGlobal('RegExp', PlainRegExp);
  vi.resetModules();
  const { isValidName } = await import('../../features/social/profile/name.ts');
  const good = ['Ann', 'Zoë 2', 'Łukasz', 'Ольга', 'Γιώργος', '春子', 'محمد', 'O’Neil'];
  const bad = ['A', '<b>', 'Ann\u200b', 'a\u0301\u0301\u0301', 'Ann\ufeff', '🍀🍀', 'x=y'];
  expect([good.filter((name) => !isValidName(name)), bad.filter(isValidName)]).toEqual([[], []]);
});
