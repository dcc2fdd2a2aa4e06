import { int, list, type Of, oneOf } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';

const CartStates = {
  mode: oneOf('ACTIVE', 'DISABLED'),
  /** What is in the carts, the one above the first reel first; 0 for nothing. */
  carts: list(int),
};
export type CartStates = Of<typeof CartStates>;

/** Each machine has a path of its own. */
export const cartsServer = (gameId: number) =>
  server('stage_data:carts_service_path', { getCarts: get(`features/${gameId}`, {}, CartStates) });

/** After a spin: the reels whose carts are emptied, and what rolls in. */
export const CartsUpdated = message('carts-updated', { ...CartStates, gameId: int, reels: list(int) }, 'UNHEARD');
