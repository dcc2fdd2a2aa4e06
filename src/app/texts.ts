type Texts = Readonly<Record<string, string>>;

/** Each gathers the texts of its language from all folders, so that they come with one request however many features there are. */
const languages = import.meta.glob<Record<string, Texts>>('./texts.??.ts', { import: 'default' });

/** All texts of a language; those that nobody has translated yet stay English. */
export async function loadTexts(language: string): Promise<Texts> {
  const files = await Promise.all(['en', language].map(async (code) => languages[`./texts.${code}.ts`]?.() ?? {}));
  return Object.assign({}, ...files.flatMap((file) => Object.values(file)));
}
