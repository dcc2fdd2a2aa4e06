import {
  anything,
  byKey,
  type Field,
  flag,
  type Form,
  int,
  list,
  maybe,
  moment,
  must,
  num,
  type Of,
  oneOf,
  or,
  reader,
  text,
} from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** A kind that this game doesn't know yet is an ordinary card for the player: `UNKNOWN` has no marks of its own. */
export const cardTypes = ['UNKNOWN', 'SIMPLE', 'GOLD', 'GOLD_BONUS', 'ACE', 'PUZZLE', 'SHINY', 'STICKER', 'GOLD_STICKER'] as const;
export type CardType = (typeof cardTypes)[number];

const id: Field<number> = must(int);

const albumFlags = ['STARTED', 'OPENED', 'UPCOMING'] as const;
export type AlbumFlag = (typeof albumFlags)[number];
/** An album can be several at once: a list, a text such as "STARTED, OPENED", or a number with a bit for each. */
const AlbumFlags: Field<AlbumFlag[]> = (raw) => {
  const isNumber = /^\d+$/.test(String(raw));
  const names = String(raw ?? '')
    .toUpperCase()
    .split(/[\s,|]+/);
  return albumFlags.filter((flag, bit) => (isNumber ? Number(raw) & (1 << bit) : names.includes(flag)));
};

/** One album in the list of all that the player has or had. */
export const AlbumData = {
  id,
  /** The round that they collect for now, from 1. */
  iteration: or(int, 1),
  state: AlbumFlags,
  /** 0 for one that doesn't close. */
  millisecondsToClose: num,
  uniqueCardsCollected: int,
  maxReachedIteration: int,
  maxIterationCount: or(int, 1),
  completed: or(flag, true),
  /** `SHINY` for one that holds nothing else but shiny cards. */
  albumType: text,
  collectionId: or(int, -1),
  iterationStrategy: oneOf('LIMITED', 'UNLIMITED'),
  milestones: maybe(list({ id: text })),
  totalCards: int,
};
export type AlbumData = Of<typeof AlbumData>;

/** As `#ffbe1c`; some servers leave the sign out, or write the number. Nothing for what is no colour. */
const Colour: Field<string> = (raw) => {
  const digits = typeof raw === 'number' ? (raw & 0xffffff).toString(16).padStart(6, '0') : String(raw ?? '').replace(/^(#|0x)/i, '');
  return /^[\da-f]{6}$/i.test(digits) ? `#${digits}` : '';
};
const CardConfig = {
  id,
  type: oneOf(...cardTypes),
  name: text,
  /** How many stars. */
  rareness: int,
  imageUrl: text,
  maskImageUrl: text,
  /** Where copies of it may go. */
  tradingChannels: list(must(oneOf('FRIEND_GIFT', 'CLAN_WALL'))),
  didYouKnow: text,
  frameColor: Colour,
  howToGet: text,
  /** Not empty for a card that gleams in the hand, whatever its kind. */
  animationType: text,
  isEvolutionCard: flag,
  /** There is a version of it on foil. A server that says so of no card means all of them. */
  isShinable: flag,
};
/** Some servers say in the name of a picture's address that it is a template: `imageUrlTemplate`. */
function withTemplates<F extends Form>(form: F): Field<Of<F>> {
  const read = reader(form);
  return (raw, at) => {
    if (typeof raw !== 'object' || raw === null || Array.isArray(raw)) return read(raw, at);
    const templates = Object.entries(raw).filter(([key]) => key.endsWith('UrlTemplate'));
    return read({ ...raw, ...Object.fromEntries(templates.map(([key, url]) => [key.replace(/Template$/, ''), url as unknown])) }, at);
  };
}
const SetConfig = withTemplates({
  id,
  name: text,
  titleLogoUrl: text,
  backgroundUrl: text,
  imageUrl: text,
  isBranded: flag,
  brandedBadgeUrl: text,
  setType: oneOf('REGULAR', 'CLAN', 'SHINY', 'STICKERS'),
  setBenefitPercent: num,
  /** Coins for the whole set, and what comes with them. */
  reward: num,
  bundleRewards: list(Sku),
  /** Coins for having all of its cards on foil that come so; 0 where only the album pays for them. */
  evolutionReward: num,
  cards: list(CardConfig),
});
export type SetConfig = Of<typeof SetConfig>;

export const AlbumConfig = withTemplates({
  id,
  iteration: or(int, 1),
  name: text,
  backgroundAndCoverUrl: text,
  /** Coins for the whole album, and what comes with them. */
  reward: num,
  bundleRewards: list(Sku),
  /** What its second milestone brings. */
  evolutionRewards: list(Sku),
  sets: list(SetConfig),
});
export type AlbumConfig = Of<typeof AlbumConfig>;

/** What the player has of one album. Cards that they lack may be missing. */
export const AlbumState = {
  /** Not every server tells: then the album is full that has all its cards. */
  isFirstMilestoneCompleted: maybe(flag),
  cards: list({
    id,
    count: int,
    isNew: flag,
    /** The same card, printed on foil. Some servers tell it only of those that the player has. */
    shinyVersionInfo: maybe({ id, count: int }),
    /** Another feature that the card belongs to. */
    externalCardType: text,
    /** So many of its parts the player has, if it can evolve. */
    evolutionCardPartCount: int,
    /** The face of whoever has brought it, as in a clan's set. */
    contributorIconUrl: text,
  }),
  /** Shiny sets that open later. */
  lockedSets: list(int),
  /** Sets that are open, but whose cards on foil take part later. */
  lockedFoilSets: list(int),
};
export type AlbumState = Of<typeof AlbumState>;

/** A card that the player has got, and what it has finished. */
export const Receipt = {
  cardId: id,
  packageId: text,
  packagePresentationType: text,
  triggerType: text,
  /** Copies that the player has now. */
  totalCount: maybe(int),
  albumId: int,
  albumIteration: or(int, 1),
  completedAlbumMilestoneId: maybe(text),
  setId: int,
  completedSetMilestoneId: maybe(text),
  tags: list(text),
};
export type Receipt = Of<typeof Receipt>;

const readReceipt = reader(Receipt);
/** Of a card that is told by its id alone. It belongs to the round that the player is in. */
export const receiptOf = (cardId: number): Receipt => readReceipt({ cardId, albumIteration: -1 }, '');
/** Albums of the first generation tell no more than the card's id. */
const CardReceived: Field<Receipt> = (raw, at) => readReceipt(typeof raw === 'object' ? raw : { cardId: raw, albumIteration: -1 }, at);

/** Cards that wait in their wrapper. */
export const Package = { id: must(text), albumId: maybe(int), presentationType: text, cardsCount: or(int, 1), rareness: int };
export type Package = Of<typeof Package>;

const inAlbum = { albumId: id, iteration: or(int, -1) };

export const CollectiblesServer = server(
  'stage_data:collectibles_storage_service_path',
  {
    brief: get('common/brief', {}, { albums: list(AlbumData) }, { isForm: true }),
    config: get('albums/{albumId}/config', inAlbum, AlbumConfig),
    state: get('albums/{albumId}/state', inAlbum, AlbumState),
    /** The player has looked at these, so they are new no more. */
    seen: post('albums/{albumId}/seen', { albumId: id, cardIds: list(int) }, {}, { isRepeatable: true }),
    /** Copies for a friend; the player keeps one of each. */
    give: post('cards/give', { friendId: must(text), cards: list({ id, count: int }) }, { isGiven: flag }, { hasGuid: true }),
    packages: get('packages', {}, { packages: list(Package) }),
    /** A package that has been opened already gives the same cards again, in case its answer was lost. */
    reveal: post('packages/reveal', { packageIds: list(text) }, { cards: list(Receipt) }, { hasGuid: true }),
    /** What packages may bring, whether or not they are opened. */
    packagesInfo: get('packages/info', { packageIds: list(text) }, { packages: list({ id: must(text), rewards: list(Sku) }) }),
  },
  'SIMPLE',
);

/** Which albums belong together, by the id of their collection. */
export const AlbumCollectionServer = server('stage_data:collectibles_service_path', {
  collections: post('albums/collections', {}, { collections: byKey(list(int)) }, { isRepeatable: true, isForm: true, ids: 'underscore' }),
  /** Albums that are over. The player may have had no part in them, or so long ago that they are in no other list. */
  archive: post('albums/archive', {}, { albums: list(AlbumData) }, { isRepeatable: true, ids: 'underscore' }),
});

const Received = {
  affectedAlbums: list(int),
  /** `GIFTING` for a friend's gift. */
  triggerType: text,
  cardPayload: { cards: list(CardReceived) },
  /** Free games of the album's own machine that come with them. */
  spins: int,
};
export type Received = Of<typeof Received>;
/** Cards that have come in any way but a package that the player has opened. */
export const CardsReceived = message('collectibles.storage.cardsReceived', Received);

/** The cards of a package have come into this album. Other devices of the player hear of it only so. */
export const PackageOpened = message('collectibles.storage.packageOpened', { albumId: int }, 'UNHEARD');

/** Sets of shiny cards that take part from now on. */
export const ShinySetsUnlocked = message(
  'collectibles.storage.shinySetsUnlocked',
  { albumId: int, sets: list({ id, name: text, imageUrl: text }) },
  'UNHEARD', // each set opens once
);

/** Copies of cards that need no more than a line: the player has them already. */
export const CardNotification = message(
  'collectibles.storage.cardNotification',
  { TriggerType: text, AffectedCards: list({ CardId: int, CardType: oneOf(...cardTypes), Count: int, IsNew: flag }) },
  'UNHEARD',
);

const HistoryEntry = {
  cardId: must(int),
  albumId: must(int),
  /** Why it has come, as in `collectibles_trigger_texts`. */
  triggerType: text,
  /** Not every server tells when, and some write `receivedAt`. */
  receivedDate: maybe(moment),
  receivedAt: maybe(moment),
};
export type HistoryEntry = Of<typeof HistoryEntry>;

export const CardHistoryServer = server(
  'stage_data:collectibles_storage_service_path',
  {
    /** The newest first. */
    cards: get('history/cards', {}, { cards: list(HistoryEntry) }),
    /** How many have come since the player looked at the history. */
    newCards: get('history/new', {}, maybe({ newCardsCounter: int })),
    /** How many there are to look at. */
    count: get('history/count', {}, anything),
    seen: post('history/seen', {}, {}, { isRepeatable: true }),
  },
  'SIMPLE',
);
