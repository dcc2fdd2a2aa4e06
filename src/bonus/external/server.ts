import { int, list, must, or, text } from '../../runtime/record.ts';
import { message } from '../../runtime/server.ts';
import { Sku } from '../../store/rewards/api.ts';

/** The bonus service's type of these games, and the folder of their assets. */
export const externalGameName = 'Lighthouse';

export const GameCreated = message(`external-games.${externalGameName}.created`, { gameId: must(text) }, 'REPLAY_ALL');

export const prizeCount = 8;
/** `won` is the place of the prize that the light has found, or -1. */
export const LighthouseGame = {
  /** The address of a picture that stands for the whole prize, where the server has one. */
  rewards: list({ skuModels: list(Sku), imageUrl: text }),
  won: or(int, -1),
};
