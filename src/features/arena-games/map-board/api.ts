import { request, topic } from '../../../runtime/bus.ts';

/** A camel crosses the desert, with carrots from the player's spins. */
export const MapCraze = topic('GB.MapCraze', {
  /** Answers when the map has closed. */
  open: request('OpenMapCraze'),
  openInfo: request('OpenMapCrazeInfo'),
});
