import { int, list, must, num, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';

export const heroGameTypes = { LION: 'HEROES_LION', WOLF: 'HEROES_WOLF' } as const;

/** A pack of cards, as a basket holds it. */
export const HeroCardPack = {
  PackageId: must(text),
  Rareness: int,
  Count: int,
  TotalCount: int,
  CardTypes: must(list({ Type: text, Count: int })),
};
export type HeroCardPack = Of<typeof HeroCardPack>;

const Preview = {
  wedges: list({ wedgeId: int }),
  info: {
    /** The hero's, from 1 to 3. */
    level: int,
    /** Milliseconds that the player has. */
    duration: num,
    heroesOneOfThreeMiniGameRewards: list(HeroCardPack),
  },
};
export type HeroGamePreview = Of<typeof Preview>;

const Won = {
  wedgeId: int,
  info: {
    coinsAmount: num,
    /** 0.5 brings half as much again. */
    coinsMultiplier: num,
    /** Of the cards that were in the basket. */
    PackageId: text,
  },
  rewards: list({ info: { skuId: text, skuValue: num } }),
};
export type HeroGameReward = Of<typeof Won>;

/** The server knows the game by its id, and repeats what was won. */
const once = { isRepeatable: true };

/** The usual games of one choice, with what heroes add to them. */
export const HeroesServer = server('stage_data:mini_game_service_path', {
  preview: get('minigames/{guid}', { type: text, guid: must(text) }, Preview),
  play: post('minigames/{guid}/play', { type: text, guid: must(text), selection: must(int) }, { wedge: must(Won) }, once),
  playByChance: post('minigames/{guid}/random', { type: text, guid: must(text) }, { wedge: must(Won) }, once),
});
