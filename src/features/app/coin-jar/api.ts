import { event, request, topic } from '../../../runtime/bus.ts';

/** A jar that fills with coins by itself until the player empties it. */
export const CoinJar = topic('GB.CoinJar', {
  /** Shows the jar. Answers how many coins the player took out of it. */
  open: request<void, { coins: number }>('OpenCoinJar', { coins: 0 }),
  emptied: event<{ coins: number }>('CoinJarEmptied'),
});
