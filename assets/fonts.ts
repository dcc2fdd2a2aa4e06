interface Family {
  readonly file: (script: string) => string;
  /** One file each; the first has the letters of Western Europe. */
  readonly scripts: readonly string[];
}
const nunito = (weight: number): Family => ({
  file: (script) => `@fontsource/nunito/files/nunito-${script}-${weight}-normal`,
  scripts: ['latin', 'latin-ext', 'cyrillic', 'vietnamese'],
});
const families = {
  'Lilita One': {
    file: (script: string) => `@fontsource/lilita-one/files/lilita-one-${script}-400-normal`,
    scripts: ['latin', 'latin-ext'],
  },
  'Nunito 800': nunito(800),
  'Nunito 900': nunito(900),
} satisfies Record<string, Family>;
export type FontFamily = keyof typeof families;

const named = (family: string, script: string) => (script === 'latin' ? family : `${family} ${script}`);
/** What a text style lists: the next one steps in for letters that the first lacks. */
export const fontsOf = (family: FontFamily): string[] => families[family].scripts.map((script) => named(family, script));

/** The files in the font packages, by these names. */
export const fonts: Readonly<Record<string, string>> = Object.fromEntries(
  Object.entries(families).flatMap(([family, { file, scripts }]) => scripts.map((script) => [named(family, script), file(script)])),
);
