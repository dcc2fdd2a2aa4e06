export interface BrowserInfo {
  /** "None" where the game runs in no browser, or in one that doesn't say. */
  readonly browserName: string;
  readonly browserVersion: string;
  readonly browserMajorVersion: string;
}
const none: BrowserInfo = { browserName: 'None', browserVersion: '', browserMajorVersion: '' };

/** The first that fits: most browsers also name the others whose pages they want to get. */
const browsers: readonly (readonly [name: string, version: RegExp])[] = [
  ['Microsoft Edge', /\bEdg(?:e|A|iOS)?\/(.+)/],
  ['Microsoft Internet Explorer', /\b(?:MSIE |Trident.*\brv:)(.+)/],
  ['Opera', /\b(?:OPR|Opera)\/(.+)/],
  ['Firefox', /\b(?:Firefox|FxiOS)\/(.+)/],
  ['Chrome', /\b(?:Chrome|CriOS)\/(.+)/],
  ['Safari', /\bVersion\/(.+) Safari\//],
];
/** Any other ends with its name and version. */
const last = /(?:^| )([^ ]*)\/([^ /]*)$/;

type Page = Pick<Navigator, 'userAgent' | 'appName' | 'appVersion'>;

export function detectBrowser(page: Page | undefined = globalThis.__native ? undefined : globalThis.navigator): BrowserInfo {
  if (!page) return none;
  const { userAgent, appName, appVersion } = page;
  for (const [name, version] of browsers) {
    const found = version.exec(userAgent);
    if (found) return described(name, found[1]!, appVersion);
  }
  const [, name, version] = last.exec(userAgent) ?? [];
  if (name === undefined) return none;
  const hasLetters = name.toLowerCase() !== name.toUpperCase();
  return described(hasLetters ? name : appName, version!, appVersion);
}

function described(browserName: string, text: string, appVersion: string): BrowserInfo {
  const [version = ''] = text.split(/[; )]/);
  const browserVersion = Number.isNaN(parseInt(version, 10)) ? String(parseFloat(appVersion)) : version;
  return { browserName, browserVersion, browserMajorVersion: String(parseInt(browserVersion, 10)) };
}
