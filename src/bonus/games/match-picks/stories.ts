import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../held.stand-in.ts';

const board = (type: string) => ({ ...playsHeld(type), taps: ['item_2', 'item_7', 'item_4'], sees: 'item_0' });
const suitcases = (opened: readonly number[]) => ({ winner: 0, gathered: 6, order: [0, 2, 0, 1, 0, 1, 1, 2, 2, 3, 3, 3], opened });
/** The parrot is in one of them, the captain in the last. */
const chests = Array.from({ length: 15 }, (_, i) => (i === 7 ? ['SILVER', 0] : i === 14 ? ['GOLD', 10] : ['COINS', 1 + (i % 4)]));

export default stories(
  {},
  {
    'luggage, before it': { ...playsHeld('ViaductLuggage'), sees: 'btn_start' },
    'luggage as a reward, before it': { ...playsHeld('ViaductLuggage_mfe', undefined, 'MFE_BONUS'), sees: 'btn_start' },
    'luggage as a reward, its help': {
      ...playsHeld('ViaductLuggage_mfe', suitcases([1]), 'MFE_BONUS'),
      taps: ['btn_moreInfo'],
      sees: 'btn_close',
    },
    'luggage, three are open': { ...playsHeld('ViaductLuggage', suitcases([1, 6, 10])), sees: 'item_0' },
    'luggage, the jackpot': { ...playsHeld('ViaductLuggage', suitcases([1, 6, 10, 2, 4])), sees: 'btn_backToGame_JP' },
    'gems, before them': { ...playsHeld('Sorrelgate'), sees: 'btn_start' },
    gems: { ...playsHeld('Sorrelgate'), taps: ['btn_start', 'item_2', 'item_7'], sees: 'item_0' },
    'jackpots in the tavern': board('Tavernell'),
    'jackpots in the tavern, the grand one': {
      ...playsHeld('Tavernell', { winner: 0, gathered: 0, order: [0, 1, 0, 0, 2, 3, 1, 1, 2, 2, 3, 3, 0, 1, 2, 3], opened: [1, 5, 9] }),
      taps: ['item_12'],
      sees: 'btn_close',
    },
    'jackpots in dolls': board('Vostrikan'),
    'jackpots by candlelight': { ...board('Morrowick'), warns: /item_\d+ lies on/ }, // the air around their candles does
    'jackpots behind masks': board('TempleMasks'),
    'jackpots in a hive': board('HummingHive'),
    'jackpots of a squirrel': board('Fennelgrove'),
    'jackpots in lobster pots': board('LobsterJettyPots'),
    pirates: { ...playsHeld('CannonQuayChests', { chests, opened: [2, 7, 9] }), sees: 'item_0' },
    'a star of the carnival': { ...playsHeld('OstrevanMilestone'), taps: ['item_2', 'item_7', 'item_4'], sees: 'item_0' },
    'the star of the carnival is wild': {
      ...playsHeld('OstrevanMilestone', { winner: 1, order: [1, 0, 1, 4, 1, 0, 0, 2, 2, 2, 3, 3, 3, 4, 4], opened: [7, 3, 11, 0] }),
      taps: ['item_13'],
      sees: 'btn_close',
    },
    'a wild icon': { ...playsHeld('JorvestalMilestone'), sees: 'item_0' },
    'the wild icon is found': { ...playsHeld('JorvestalMilestone'), taps: ['item_1'], sees: 'btn_close' },
    quills: { ...playsHeld('Quillmoor'), taps: ['item_1', 'item_5'], sees: 'item_7' },
  },
);
