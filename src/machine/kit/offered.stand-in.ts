import { gameRoute } from '../answer.ts';
import type { ServerSpin } from '../stand-in/server-spin.ts';
import type { Offered } from './offered.ts';

/** While the player chooses in this game, each answer tells what there is to choose from. */
export const tellOffered =
  (game: string, offered: readonly Offered[]) =>
  (spin: ServerSpin): void => {
    if (spin.state.bonus === gameRoute(game)) spin.own['choices'] = offered;
  };
