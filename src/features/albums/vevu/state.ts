/** The collection as the player has it. Cards live as long as the session, and tell when they change. */

import { optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Signal } from '../../../runtime/signal.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { getPaymentPageByType, type PaymentPage } from '../../../store/pages/api.ts';
import { AlbumConfig, CollectionsServer, type CollectionsStates } from './server.ts';
import { vevuGameSettings } from './settings.ts';

type CardConfig = AlbumConfig['sets'][number]['cards'][number];

export class VevuCardState {
  readonly changed = new Signal();
  isNew = false;

  constructor(
    public config: CardConfig,
    public count: number,
    public active: boolean,
    readonly setId: number,
  ) {}

  get id(): number {
    return this.config.id;
  }
  setNew(isNew: boolean): void {
    this.isNew = isNew;
    this.changed.emit();
  }
  /** Answers whether anything is different now. */
  update({ count, active }: Pick<VevuCardState, 'count' | 'active'>): boolean {
    if (count === this.count && active === this.active) return false;
    Object.assign(this, { count, active });
    this.changed.emit();
    return true;
  }
}

type SetData = NonNullable<CollectionsStates['activeAlbum']>['sets'][number];
export class VevuSet {
  completed = false;
  isPaid = false;
  rewards: SetData['rewards'] = [];
  /** What the operators call it; empty where the game's own name will do. */
  title = '';

  constructor(
    readonly id: number,
    /** By which loot boxes name it. */
    readonly name: string,
    public cards: readonly VevuCardState[] = [],
  ) {}

  setNewById(cardId: number, isNew: boolean): void {
    this.cards.find(({ id }) => id === cardId)?.setNew(isNew);
  }
  get missing(): number {
    return this.cards.filter(({ count }) => count <= 0).length;
  }
}

export class VevuAlbum {
  sets: readonly VevuSet[] = [];
  averageBet = 0;

  constructor(readonly albumId: number) {}

  /** No bag could bring anything new. */
  get isFull(): boolean {
    return this.sets.every(({ missing }) => missing === 0);
  }

  /** Sets and cards that it has already stay the same objects, since screens hold them. */
  update({ averageBet, sets }: NonNullable<CollectionsStates['activeAlbum']>, config?: AlbumConfig): void {
    this.averageBet = averageBet;
    this.sets = sets.map(({ id, name, completed, isPaid, rewards, cards }) => {
      const set = this.sets.find((one) => one.id === id) ?? new VevuSet(id, name);
      const known = config?.sets.find((one) => one.id === id);
      // Some servers tell of a card only once the player has it.
      const untold = (known?.cards ?? []).map((card) => ({ id: card.id, count: 0, active: false }));
      for (const card of [...cards, ...untold])
        if (!set.cards.some((one) => one.id === card.id))
          set.cards = [...set.cards, new VevuCardState({ id: card.id, name: '', picture: '' }, card.count, card.active, id)];
      // Their names and pictures may come later than the cards.
      for (const card of set.cards) card.config = known?.cards.find((one) => one.id === card.id) ?? card.config;
      for (const card of cards) set.cards.find((one) => one.id === card.id)?.update(card);
      return Object.assign(set, { completed, isPaid, rewards, title: known?.name || set.title });
    });
  }
}

export interface VevuState {
  activeAlbum: VevuAlbum;
  bags: CollectionsStates['bags'];
  finishTime: number | undefined;
  /** In hero coins, the cheapest bag first. */
  offerPrices: readonly number[];
  readonly page: PaymentPage | undefined;
}
export const minOfferPrice = ({ offerPrices }: Pick<VevuState, 'offerPrices'>): number => Math.min(...offerPrices);

/** Empty until the collection has been asked for. */
export const vevuStateStore = perSession((): { readonly changed: Signal; value?: VevuState } => ({ changed: new Signal() }));

async function loadAlbumConfig(host: Host, assetKey: string): Promise<AlbumConfig | undefined> {
  const asset = await optionalAsset(host, assetKey);
  return asset?.object('albumConfig', AlbumConfig);
}

/** The first answer becomes the state; later ones bring it up to date, unless another album has begun. Between two there is none. */
export function updateVevuState(
  store: { value?: VevuState },
  { activeAlbum, bags, finishTime }: CollectionsStates,
  page?: PaymentPage,
  config?: AlbumConfig,
): void {
  if (!activeAlbum) return void delete store.value;
  const prices = (page?.options ?? []).filter(({ currencyId }) => currencyId === 'HERO_COINS').map(({ cost }) => cost);
  const offerPrices = prices.toSorted((a, b) => a - b);
  const album = store.value?.activeAlbum.albumId === activeAlbum.albumId ? store.value.activeAlbum : new VevuAlbum(activeAlbum.albumId);
  album.update(activeAlbum, config);
  const now = { activeAlbum: album, bags, finishTime, offerPrices, page };
  if (store.value) Object.assign(store.value, now);
  else store.value = now;
}

/** Answers nothing while there is no collection. */
export async function loadVevuState(host: Host): Promise<VevuState | undefined> {
  const store = host.get(vevuStateStore);
  const names = (await host.ask(vevuGameSettings))?.vevuCollectionSets ?? [];
  const [states, page] = await Promise.all([
    host.ask(CollectionsServer.getSegmentedCollectionsStates, { collectionSetNames: names.length > 0 ? names : undefined }),
    getPaymentPageByType(host, 'VEVU_STORE'),
  ]);
  updateVevuState(store, states, page, await loadAlbumConfig(host, states.assetKey));
  store.changed.emit();
  return store.value;
}

/** Whether the player's coins are enough for any of the bags. */
export async function canAffordVevuOffer(host: Host): Promise<boolean> {
  const balances = host.get(secondCurrencies);
  await host.wait(balances.refreshBalance('SILENT'));
  const { offerPrices = [] } = host.get(vevuStateStore).value ?? {};
  return offerPrices.some((price) => price <= balances.getCurrencyBalance('HERO_COINS'));
}

/** The player has seen what is new in these sets. */
export function resetVevuNewCards(host: Host, setIds: readonly number[]): void {
  for (const set of host.get(vevuStateStore).value?.activeAlbum.sets ?? [])
    if (setIds.includes(set.id)) for (const { id } of set.cards) set.setNewById(id, false);
}
