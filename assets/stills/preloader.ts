/** Pictures with which the game starts on phones, before it has fonts: whatever is said stands in them. */

import { type Colour, COLOURS, darker, INK } from '../draw/colours.ts';
import { GOLD, label, plain, textWidth } from '../draw/letters.ts';
import { halo } from '../draw/light.ts';
import { box, oval } from '../draw/shapes.ts';
import { at, ink, lin, line, path } from '../draw/svg.ts';
import { heaps } from '../draw/treasure.ts';
import { button, round } from '../draw/ui/buttons.ts';
import { marks } from '../draw/ui/marks.ts';
import { field, popup, ribbon } from '../draw/ui/surfaces.ts';
import { troubles } from '../draw/ui/things.ts';
import { harbour } from './harbour.ts';
import { languageNames, switcherWords, wordsInAnyScript } from './languages.ts';
import { type Still, still, type Stills } from './still.ts';

/**
 * The lists hold the lines of a popup, one entry for each: the first stands at 208, the next 31
 * lower at 239. Nothing breaks a long entry into two.
 */
const english = {
  facebook: 'Continue with Facebook',
  google: 'Google Play Games',
  apple: 'Sign in with Apple',
  guest: 'Play as guest',
  or: 'or',
  terms: 'Play coins only. By going on you accept the terms.',
  loading: 'Loading',
  oops: 'OOPS!',
  generic: ['Something went wrong.', 'Please try again.'],
  connection: ['There is no connection.', 'Please check your network.'],
  login: ['The login did not work.', 'Please try another way.'],
  again: 'TRY AGAIN',
  ok: 'OK',
};
/**
 * Taken from the English texts, so a key added there fails the type check until the German has it
 * too. Lists widen to `string[]`: their number of lines isn't compared.
 */
type Words = typeof english;
/**
 * Goes through the same `inWords` as the English, and its pictures get the same names below `de/`.
 */
const german: Words = {
  facebook: 'Weiter mit Facebook',
  google: 'Google Play Spiele',
  apple: 'Mit Apple anmelden',
  guest: 'Als Gast spielen',
  or: 'oder',
  terms: 'Nur Spielmünzen. Wer weitermacht, nimmt die Bedingungen an.',
  loading: 'Lädt',
  oops: 'HOPPLA!',
  generic: ['Etwas ging schief.', 'Bitte noch einmal.'],
  connection: ['Keine Verbindung.', 'Bitte prüfe dein Netz.'],
  login: ['Das Anmelden ging nicht.', 'Bitte versuche einen anderen Weg.'],
  again: 'NOCH EINMAL',
  ok: 'OK',
};

/** A button that fills its picture, with a white mark before its words. */
const wide = (width: number, height: number, colour: Colour, words: string, mark?: keyof typeof marks, state?: 'disabled'): Still =>
  still(width, height, 2, () => {
    // Sizes of a file are in pixels, but drawing is in units. At a zoom of 2, a button of 840 ×
    // 148 is drawn on 420 × 74.
    const [w, h] = [width / 2, height / 2];
    // Words are smaller beside a mark, to leave room for it: 74 high gives about 27.4 with a mark
    // and 31.1 without.
    const size = h * (mark ? 0.37 : 0.42);
    // The mark begins 1.5 sizes left of the words. Moving the words right by half of that, 0.75,
    // keeps mark and words centred as one group.
    const middle = w / 2 + (mark ? size * 0.75 : 0);
    // Half the width of the words, under the same limit that `label` gets as `max`. Without it,
    // the mark of a very long text would be pushed out at the left. On a button 420 wide the limit
    // is 330, so this is at most 165.
    const reach = Math.min(textWidth(words, size), w - 90) / 2;
    return (
      at(7, 5, 1, button(w - 14, h - 12, colour, state)) +
      (mark ? at(middle - reach - size * 1.5, h / 2 - size * 0.78, (size * 1.2) / 100, marks[mark]()) : '') +
      label(words, middle, h / 2 - h * 0.05, size, {
        line: state ? INK : darker(COLOURS[colour][3], 0.35),
        lineWidth: size * 0.16,
        max: w - 90,
      })
    );
  });

/**
 * Shared by the trouble popups and the ground of the language switcher. `as const` keeps the pair
 * a tuple instead of a `string[]`.
 */
const blue = { panel: ['#2f6ad6', '#14246e'] } as const;
/**
 * The same tones as the face of `title` in the game's styles, but a copy: a change there doesn't
 * reach these pictures.
 */
const title = ['#ffffff', '#fff4b8', '#ffd24a'];

/** Its button is a picture of its own, below the two lines. */
const trouble = (mark: string, { oops }: Words, lines: readonly string[]): Still =>
  still(
    1200,
    840,
    2,
    () =>
      at(72, 124, 1, popup(456, 250, blue)) +
      halo(300, 70, 70, '#ffe9a0', 0.7) +
      at(240, 0, 0.94, troubles[mark]!()) +
      at(150, 104, 1, ribbon(300, 62, COLOURS.purple)) +
      label(oops, 300, 134, 36, { fill: title, lineWidth: 6 }) +
      lines.map((words, i) => plain(words, 300, 208 + i * 31, 23, { max: 392 })).join(''),
  );

/**
 * The word stands in the middle of 260 units, with a rule at either side that ends 4 units before
 * the edge.
 */
const or = (word: string): Still =>
  still(520, 40, 2, () => {
    const rule = (from: number, to: number) => line(`M${from} 10H${to}`, '#fff', 1.4, { opacity: 0.55 });
    // Half the word and a gap of 14. A word 20 wide gives 24, so the rules run from 4 to 106 and
    // from 154 to 256. The size has to match the one given to `plain` below.
    const reach = textWidth(word, 14, 'heavy') / 2 + 14;
    return rule(4, 130 - reach) + plain(word, 130, 9, 14) + rule(130 + reach, 256);
  });

/** The water beneath it sparkles, so it lies on a dark band. */
const terms = (words: string): Still =>
  still(720, 44, 2, () => {
    // The band is 11 wider than the words at either side. With the words at their limit of 336 it
    // is 358 wide, which leaves 1 unit at each edge of the 360.
    const width = Math.min(textWidth(words, 11, 'heavy'), 336) + 22;
    return (
      path(box(180 - width / 2, 1, width, 20, 10), { fill: '#0a0220', opacity: 0.6 }) +
      plain(words, 180, 10.5, 11, { fill: '#eadcff', max: 336 })
    );
  });

/** As wide as the word and 18 at either side: dots follow it. */
const loading = (word: string): Still => {
  // Measured here and not while drawing, because the size of the file depends on it. Rounding
  // comes before doubling, so the file has a whole, even number of pixels: 82.4 becomes 82, then
  // 118 units and 236 pixels.
  const width = Math.round(textWidth(word, 22)) + 36;
  return still(2 * width, 56, 2, () => label(word, width / 2, 13, 22, { lineWidth: 4 }));
};

/**
 * The number is an index into `heaps`. One beyond its end passes the type check and fails only
 * when the picture is drawn.
 */
const treasure = (heap: number) => still(600, 560, 2, () => at(22, 32, 1, heaps[heap]!()));

/**
 * The cross is drawn apart from its button, so the state counts twice: `round` gets it, and the
 * cross moves down by 2 units.
 */
const closing = (state: 'rest' | 'pressed') =>
  still(120, 120, 2, () => at(4, 3, 1, round(52, 'red', state)) + at(17, state === 'pressed' ? 18 : 16, 0.26, marks.close()));
/**
 * Callers take the code from the keys of `languageNames`, which is why the lookup can do without a
 * check.
 */
const languageButton = (code: string, isChosen: boolean) =>
  still(
    400,
    128,
    2,
    () => at(7, 5, 1, button(186, 52, isChosen ? 'gold' : 'purple')) + wordsInAnyScript(languageNames[code]!, 100, 29, 25),
  );

/**
 * The keys are paths of files and the same for each language, so an entry added here yields one
 * more picture in English and one in German.
 */
const inWords = (words: Words): Stills => ({
  'login_or.png': or(words.or),
  'login_terms.png': terms(words.terms),
  'facebook/fb_up_btn.webp': wide(840, 148, 'blue', words.facebook, 'friends'),
  'google/gpg_up_btn.webp': wide(840, 148, 'green', words.google, 'pad'),
  'apple/apple_up_btn.webp': wide(840, 148, 'purple', words.apple, 'person'),
  'guest/guest_up_btn.webp': wide(840, 148, 'gold', words.guest, 'person'),
  'loading_text.png': loading(words.loading),
  'generic_error_popup.webp': trouble('warning', words, words.generic),
  'connection_error_popup.webp': trouble('plug', words, words.connection),
  'login_error_popup.webp': trouble('warning', words, words.login),
  'generic_error_popup_btn.webp': wide(520, 140, 'green', words.again),
  'login_error_popup_btn.webp': wide(520, 140, 'green', words.ok),
});

/**
 * Gives two pairs of name and picture. `flatMap` takes away just the outer list, so the pairs
 * arrive whole at `Object.fromEntries`.
 */
const switcherIn = ([code, [heading, caption]]: [string, readonly [string, string]]) => [
  [
    `language_switcher/${code}/Title.webp`,
    still(1000, 150, 2, () => at(30, 4, 1, ribbon(440, 58, COLOURS.purple)) + wordsInAnyScript(heading, 250, 30, 29, 310)),
  ],
  [`language_switcher/${code}/txt.webp`, still(860, 56, 2, () => wordsInAnyScript(caption, 215, 13, 18, 410))],
];

/**
 * Nothing is drawn here: each entry holds a function that draws when it is called. Where two
 * entries have the same name, the later one wins without a warning, so a new name mustn't be one
 * that a spread already makes. The harbour is drawn in units, its pixels divided by the zoom: 1920
 * × 864 at 1.2 is 1600 × 720.
 */
export const preloader: Stills = {
  ...inWords(english),
  ...Object.fromEntries(Object.entries(inWords(german)).map(([name, one]) => [`de/${name}`, one])),
  'login_bg_embedded_text.webp': still(1920, 864, 1.2, () => harbour(1600, 720, 800, 48)),
  'login-upright.webp': still(1440, 1920, 1.2, () => harbour(1200, 1600, 670, 230)),
  'login_coins.webp': treasure(3),
  'login_chest.webp': treasure(5),
  'switch.webp': still(160, 160, 2, () => at(4, 3, 1, round(72, 'purple')) + at(21, 20, 0.38, marks.globe())),
  'loading_dot.png': still(14, 14, 2, () => ink(oval(3.5, 3.5, 3.4)) + path(oval(3.5, 3.5, 2.4), { fill: '#fff' })),
  'overlay.png': still(16, 16, 1, () => path(box(0, 0, 16, 16), { fill: '#0a0220', opacity: 0.74 })),
  ...Object.fromEntries(Object.entries(switcherWords).flatMap(switcherIn)),
  'language_switcher/Collect_Btn.webp': wide(340, 120, 'green', english.ok),
  'language_switcher/Disabled_Collect_Btn.webp': wide(340, 120, 'green', english.ok, undefined, 'disabled'),
  'language_switcher/bg.webp': still(1424, 940, 2, () => at(19, 18, 1, popup(674, 434, blue))),
  'language_switcher/Up_X_Close_btn.webp': closing('rest'),
  'language_switcher/Down_X_Close_btn.webp': closing('pressed'),
  'language_switcher/scrollbar_track.png': still(32, 680, 2, () => field(16, 340)),
  'language_switcher/scrollbar_thumb.png': still(32, 180, 2, () =>
    path(box(2, 2, 12, 86, 6), { fill: lin(GOLD), stroke: INK, 'stroke-width': 2 }),
  ),
  ...Object.fromEntries(
    Object.keys(languageNames).flatMap((code) => [
      [`language_switcher/${code}/Disabed_Btn.webp`, languageButton(code, false)],
      [`language_switcher/${code}/Active_button.webp`, languageButton(code, true)],
    ]),
  ),
};
