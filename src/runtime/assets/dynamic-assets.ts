import { type Ask, perSession } from '../host.ts';
import { Category, logger } from '../log.ts';
import { type Field, type Form, list, must, oneOf, type Of, reader, text } from '../record.ts';
import { get, server } from '../server.ts';

const log = logger('DynamicAssets', Category.RESOURCES);

const anything: Field<unknown> = (raw) => raw;
const Item = { name: must(text), kind: oneOf('TEXT', 'IMAGE', 'AUDIO', 'VIDEO', 'OBJECT'), data: anything };
export type AssetItem = Of<typeof Item>;
const Asset = { id: must(text), items: list(Item) };

export const DynamicAssetsServer = server('stage_data:dynamic_assets_server_path', {
  read: get('assets', { ids: list(text) }, { assets: list(Asset) }),
});

/** Texts, pictures, sounds and records that the operators have put together under one id, such as an offer's. */
export class DynamicAsset {
  readonly #items;

  constructor({ items }: Of<typeof Asset>) {
    this.#items = new Map(items.map((item) => [item.name, item]));
  }

  text(name: string): string | undefined {
    return this.#data(name, 'TEXT');
  }
  /** For `view.icon.picture`, or the address of a sound or video. */
  media(name: string): string | undefined {
    return this.#data(name, 'IMAGE', 'AUDIO', 'VIDEO');
  }
  /** Written as a record, or as the text of one. */
  object<F extends Form>(name: string, form: F): Of<F> | undefined {
    const item = this.#items.get(name);
    if (item?.kind !== 'OBJECT') return undefined;
    try {
      return reader(form)(typeof item.data === 'string' ? JSON.parse(item.data) : item.data, name);
    } catch (error) {
      log.error(`Can't parse data of ${name}`, error);
      return undefined;
    }
  }

  #data(name: string, ...kinds: readonly AssetItem['kind'][]): string | undefined {
    const item = this.#items.get(name);
    return item && kinds.includes(item.kind) ? String(item.data) : undefined;
  }
}

/** Asked for once in a session, whoever needs them first. */
const assets = perSession((session) => {
  const known = new Map<string, Promise<DynamicAsset | undefined>>();
  const load = async (id: string) => {
    const [found] = (await session.ask(DynamicAssetsServer.read, { ids: [id] })).assets;
    return found && new DynamicAsset(found);
  };
  return (id: string) => {
    const asset = known.get(id) ?? load(id);
    known.set(id, asset);
    asset.catch(() => known.delete(id)); // whoever asks next tries again
    return asset;
  };
});

/** `const offer = await host.ask(dynamicAsset('offer_12'))`; `undefined` when there is none. */
export const dynamicAsset = (id: string): Ask<void, DynamicAsset | undefined> => ({ ask: (host) => host.get(assets)(id) });
