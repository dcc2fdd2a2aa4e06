import { slot } from '../framework/slots.ts';
import { event, topic } from '../runtime/bus.ts';

export const Lobby = topic('GB.Lobby', {
  /** The timed bonus of the lower bar has been paid. */
  bonusCollected: event<{ coins: number }>('BonusCollected'),
});

/** The upper bar, in the lobby and in machines: beside the coins, and before the menu. */
export const TopPurseSlot = slot('topPurse');
export const TopButtonSlot = slot('topButton');
/** The icons of the lower bar. They close up, so each feature brings its own when it starts. */
export const BarLeftSlot = slot('barLeft');
export const BarRightSlot = slot('barRight');
