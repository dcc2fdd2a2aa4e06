import { label } from '../draw/letters.ts';
import { ink, path, round2 as n, type Svg } from '../draw/svg.ts';
import outlines from './outlines.json' with { type: 'json' };

/** Words with letters that no font of the game has, 100 units high; outlines from M PLUS Rounded 1c (SIL Open Font License). */
const drawnWords: Readonly<Record<string, { readonly width: number; readonly d: string }>> = outlines;

export const languageNames: Readonly<Record<string, string>> = {
  en: 'English',
  de: 'Deutsch',
  es: 'Español',
  fr: 'Français',
  it: 'Italiano',
  jp: '日本語',
  pt: 'Português',
  ru: 'Русский',
  'zh-tw': '繁體中文',
};

/** What stands above and below the choice of languages. */
export const switcherWords: Readonly<Record<string, readonly [title: string, caption: string]>> = {
  en: ['Choose your language', 'You can change it later in the settings.'],
  de: ['Wähle deine Sprache', 'Du kannst sie später in den Einstellungen ändern.'],
  jp: ['言語を選択', '設定で変更できます'],
  ro: ['Alege limba', 'O poți schimba din setări.'],
  ru: ['Выберите язык', 'Его можно изменить в настройках'],
  'zh-tw': ['選擇語言', '可在設定中更改'],
};

/** White words with an outline, in whichever script. */
export function wordsInAnyScript(words: string, x: number, y: number, size: number, max = Infinity): Svg {
  const drawn = drawnWords[words];
  if (!drawn) return label(words, x, y, size, { font: /\p{Script=Cyrillic}/u.test(words) ? 'cyrillic' : 'heavy', max });
  const scale = (size * 0.9) / 100;
  const place = (lower: number) => `translate(${n(x - (drawn.width * scale) / 2)} ${n(y + lower)}) scale(${scale})`;
  return ink(drawn.d, 16, { transform: place(1) }) + path(drawn.d, { fill: '#fff', transform: place(0) });
}
