type Texts = Readonly<Record<string, string>>;

const files = import.meta.glob<Texts>('./**/texts.*.json', { import: 'default' });

/** All texts of a language; those that nobody has translated yet stay English. */
export async function loadTexts(language: string): Promise<Texts> {
  const of = (code: string) => Object.keys(files).filter((path) => path.endsWith(`/texts.${code}.json`));
  return Object.assign({}, ...(await Promise.all([...of('en'), ...(language === 'en' ? [] : of(language))].map((path) => files[path]!()))));
}
