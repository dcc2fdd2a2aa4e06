import { anything, endsIn, flag, int, list, maybe, must, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** Something that a box held, as the server writes it. */
const Pet = {
  Id: int,
  CollectionSetName: text,
  IsExtra: flag,
  IsNew: flag,
  IsDuplicate: flag,
  /** It was in another box that the player could have had. */
  IsMissed: flag,
};
export type Pet = Readonly<Of<typeof Pet>>;

/** Joins when a set is full for the first time, and grows with each further time. */
const Hero = { heroId: must(int), gameType: text, level: int, canPlay: flag, playsAgainAt: endsIn };
export type BookHero = Readonly<Of<typeof Hero>>;

const PetSet = {
  name: must(text),
  collections: list({ id: int, count: int }),
  /** For a full set. */
  rewards: list(Sku),
  hero: maybe(Hero),
};
export type PetSet = Readonly<Of<typeof PetSet>>;

const Reward = { guid: must(text), rewardType: text, info: anything };
export type BookReward = Readonly<Of<typeof Reward>>;

export const PetBookServer = server('stage_data:pet_book_service_path', {
  sets: get(
    'pet-book',
    /** Without them, all sets. */
    { collectionSetNames: maybe(list(text)) },
    {
      sets: list(PetSet),
      /** Found since the player looked into the book last. */
      news: list(Pet),
      /** They wait until the player has used them. */
      rewards: list(Reward),
    },
  ),
  newsSeen: post('pet-book/seen', {}, {}, { isRepeatable: true }),
  // A reward works once, so a lost answer may be asked for again.
  applyReward: post(
    'pet-book/rewards/{guid}/apply',
    { guid: must(text), petId: must(int) },
    { isApplied: flag, rewards: list(Sku) },
    { isRepeatable: true },
  ),
});
