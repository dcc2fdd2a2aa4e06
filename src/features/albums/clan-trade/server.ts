import { flag, int, list, must, type Of, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';
import { cardTypes } from '../glim-cards/api.ts';

const CardState = {
  config: {
    id: must(int),
    /** One of the `cardTypes`, or one that this version doesn't know. */
    type: text,
    name: text,
    rareness: int,
    albumId: int,
    imageUrl: text,
    tradingChannels: list(text),
    didYouKnow: text,
    frameColor: text,
    howToGet: text,
  },
  count: int,
  isNew: flag,
};
export type CardState = Of<typeof CardState>;

/** The sets that the player has not finished yet. */
export const AlbumNotFullSetsDto = {
  AlbumId: int,
  AlbumName: text,
  NotFullSets: list({ SetId: int, SetName: text, Cards: list(CardState) }),
};
export type AlbumNotFullSetsDto = Of<typeof AlbumNotFullSetsDto>;

export const AskForCardsServer = server('stage_data:collectibles_wall_ask_service_path', {
  notFullSets: get('albums/not-full-sets', {}, AlbumNotFullSetsDto),
});

/** A kind that this game doesn't know is a card all the same. */
export const cardTypeOf = ({ config: { type } }: CardState): (typeof cardTypes)[number] =>
  cardTypes.find((known) => known === type) ?? 'UNKNOWN';
