import { type Ask, type Host, perSession } from '../host.ts';
import { Category, logger, type LogLevel } from '../log.ts';
import { anything, type Form, inText, list, must, oneOf, type Of, text } from '../record.ts';
import { get, server } from '../server.ts';

const log = logger('DynamicAssets', Category.RESOURCES);

const Item = { name: must(text), kind: must(oneOf('TEXT', 'IMAGE', 'AUDIO', 'VIDEO', 'OBJECT', 'RESOURCE')), data: anything };
export type AssetItem = Of<typeof Item>;
const Asset = { id: must(text), items: list(Item) };

export const DynamicAssetsServer = server('stage_data:dynamic_assets_server_path', {
  read: get('assets', { ids: list(text) }, { assets: list(Asset) }),
});

const loading: Readonly<Partial<Record<AssetItem['kind'], readonly [LogLevel, what: string]>>> = {
  AUDIO: ['INFO', 'load asset'],
  VIDEO: ['INFO', 'load asset'],
  IMAGE: ['DEBUG', 'cache image asset'],
  RESOURCE: ['INFO', 'cache resource asset'],
};

/** Texts, pictures, sounds and records that the operators have put together under one id, such as an offer's. */
export class DynamicAsset {
  readonly #items;

  constructor({ items }: Of<typeof Asset>) {
    this.#items = new Map(items.map((item) => [item.name, item]));
  }

  get names(): string[] {
    return [...this.#items.keys()];
  }
  namesOf(kind: AssetItem['kind']): string[] {
    return this.names.filter((name) => this.#items.get(name)!.kind === kind);
  }
  text(name: string): string | undefined {
    return this.#data(name, 'TEXT');
  }
  /** Those of the names that it has a text for. */
  texts<const N extends string>(names: readonly N[]): Partial<Record<N, string>> {
    return Object.fromEntries(names.map((name) => [name, this.text(name)]).filter(([, text]) => text !== undefined));
  }
  /** For `view.icon.picture`, or the address of a sound or video. */
  media(name: string): string | undefined {
    return this.#data(name, 'IMAGE', 'AUDIO', 'VIDEO');
  }
  /** The folder of a package of scenes and pictures, for `loadAndResolveWbip`. */
  package(name: string): string | undefined {
    return this.#data(name, 'RESOURCE');
  }
  /** Written as a record, or as the text of one. */
  object<F extends Form>(name: string, form: F): Of<F> | undefined {
    const item = this.#items.get(name);
    if (item?.kind !== 'OBJECT') return undefined;
    try {
      return inText(form)(item.data, name);
    } catch (error) {
      log.error(`Can\`t parse data. ${String(item.data)}`, error);
      return undefined;
    }
  }

  #data(name: string, ...kinds: readonly AssetItem['kind'][]): string | undefined {
    const item = this.#items.get(name);
    if (item?.data === undefined || !kinds.includes(item.kind)) return undefined;
    const data = String(item.data);
    const [level, what] = loading[item.kind] ?? [];
    if (level) log.log(level, `Start ${what} for ${name} from ${data}`);
    return data;
  }
}

/** Asked for once in a session, whoever needs them first; those that are missing at one moment in one request. */
class Assets {
  readonly #known = new Map<string, Promise<DynamicAsset | undefined>>();
  readonly #idsByAddress = new Map<unknown, string>();

  constructor(private readonly session: Host) {}

  get(ids: readonly string[]): Promise<(DynamicAsset | undefined)[]> {
    const missing = [...new Set(ids)].filter((id) => !this.#known.has(id));
    if (missing.length > 0) this.#load(missing);
    return Promise.all(ids.map((id) => this.#known.get(id)));
  }

  async checkIfExist(ids: readonly string[]): Promise<boolean> {
    return (await this.get(ids)).every(Boolean);
  }

  /** Asks the server again, also for those that are known. */
  updateAssetsCache(ids: readonly string[]): Promise<(DynamicAsset | undefined)[]> {
    this.forget(ids);
    return this.get(ids);
  }

  /** The operators have changed them: whoever asks next gets the new ones. */
  forget(ids: readonly string[]): void {
    for (const id of ids) this.#known.delete(id);
  }

  /** To which asset a picture belongs, to say so when it does not come. */
  idOf(address: string): string | undefined {
    return this.#idsByAddress.get(address);
  }

  #load(ids: string[]): void {
    const answer = this.session.ask(DynamicAssetsServer.read, { ids });
    answer.catch(() => this.forget(ids)); // whoever asks next tries again
    const find = async (id: string) => {
      const found = (await answer).assets.find((asset) => asset.id === id);
      for (const { kind, data } of found?.items ?? []) if (kind === 'IMAGE') this.#idsByAddress.set(data, id);
      return found && new DynamicAsset(found);
    };
    for (const id of ids) this.#known.set(id, find(id));
  }
}
export const dynamicAssets = perSession((session) => new Assets(session));

/** `const offer = await host.ask(dynamicAsset('offer_12'))`; `undefined` when there is none. */
export const dynamicAsset = (id: string | number): Ask<void, DynamicAsset | undefined> => ({
  ask: async (host) => (await host.get(dynamicAssets).get([String(id)]))[0],
});
/** For screens that do without: nothing for an empty id, or while the server is silent. `const art = await optionalAsset(host, season.assetId)` */
export const optionalAsset = async (host: Host, id: string | undefined): Promise<DynamicAsset | undefined> =>
  id ? host.attempt(host.ask(dynamicAsset(id))) : undefined;

const Content = { id: must(text), items: list({ namePair: must(text), contentType: must(oneOf('TEXT', 'IMAGE')), resource: text }) };
export const DynamicPropertiesServer = server('stage_data:dynamic_properties_server_path', {
  read: get('properties', { feature: must(text), ids: list(text) }, { contents: list(Content) }),
});
export type ContentItem = Of<typeof Content>['items'][number];

/** The texts and pictures of a feature's own things, such as its missions, by their ids. Kinds that we can't show are left out. */
export const featureContent = (feature: string, ids: readonly string[]): Ask<void, ReadonlyMap<string, DynamicAsset>> => ({
  async ask(host) {
    if (ids.length === 0) return new Map();
    const { contents } = await host.ask(DynamicPropertiesServer.read, { feature, ids: [...ids] });
    return new Map(contents.map(({ id, items }) => [id, new DynamicAsset({ id, items: items.flatMap(itemOf) })]));
  },
});

/** A picture comes as the text of a record that holds its address. */
function itemOf({ namePair: name, contentType: kind, resource }: ContentItem): AssetItem[] {
  if (kind === 'TEXT') return [{ name, kind, data: resource }];
  try {
    const { data } = inText({ data: text })(resource);
    return data ? [{ name, kind, data }] : [];
  } catch {
    log.warn(`Invalid asset image JSON ${resource}`);
    return [];
  }
}
