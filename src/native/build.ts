import type { Market } from './editions.ts';

/** What is decided when an app is built. */
export const build = {
  /** The version of the app itself, as stores have it. */
  runtime: '6.156.0',
  /** The hosts of the stages: that of players, that on which a release is tried last, and those of developers by their number. */
  site: 'https://www.glimmerbay.example/server',
  preprodSite: 'https://preprod.glimmerbay.example/server',
  numberedSite: 'https://stage{i}.glimmerbay.example/server',
  /** The branch of a developer's build, which has a configuration of its own on their stages. */
  branchHash: '',
  languagesConfig: 'languages.json',
  /** Takes the events of a start that has no configuration to say where they go. */
  eventStream: 'https://www.glimmerbay.example/event-stream/events',
  language: 'en',
  /** Players up to this level are not kept waiting for a newer version that isn't vital. */
  firstLevels: 5,
  /** The application that the social network knows test stages by. */
  facebook: { id: '100000000000000', clientToken: '', namespace: 'glimmerbay' },
  /** Where the service is that tells people from programs, and the public key by which it knows us. */
  captcha: { host: 'https://captcha.glimmerbay.example', 'site-key': '0000000000000000000000000000000000000000' },
  appStoreId: '1000000000',
  /** As the servers number the stores. */
  marketIds: { appstore: 1, googleplay: 2, amazon: 3, microsoftstore: 4, galaxy: 5, pras: 6 } as Readonly<Partial<Record<Market, number>>>,
  stores: {
    googleplay: 'https://play.google.example/store/apps/details?id=com.mirabond.glimmerbay',
    galaxy: 'samsungapps://ProductDetail/com.mirabond.glimmerbay',
    amazon: 'amzn://apps/android?p=com.mirabond.glimmerbay',
    appstore: 'itms-apps://apps.apple.example/app/glimmerbay',
    microsoftstore: 'ms-windows-store://pdp/?ProductId=glimmerbay',
  } as Readonly<Partial<Record<Market, string>>>,
} as const;
