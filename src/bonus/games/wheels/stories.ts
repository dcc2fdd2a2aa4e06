import { stories } from '../../../stand-in/story.ts';
import { playsHeld } from '../held.stand-in.ts';

const free = { sees: 'btn_start' };

export default stories(
  {},
  {
    'a record that plays the win again': { ...playsHeld('RepeatWinWheel0'), sees: 'spin_btn_0' },
    'the record, a win that repeats': { ...playsHeld('RepeatWinWheel0', { turned: [3] }), sees: 'btn_repeat' },
    'a windmill for puzzle coins': { ...playsHeld('KestwillowWheel'), sees: 'item_0' },
    'a compass': { ...playsHeld('PointsNorthWheel'), ...free },
    'the compass, a prize': { ...playsHeld('PointsNorthWheel', { turned: [1] }), sees: 'btn_backToGame' },
    'missions of the belfry': { ...playsHeld('TamberluneMissionSelectorWheel'), sees: 'btn' },
    'a mission': { ...playsHeld('TamberluneMissionSelectorWheelWithoutSkipX', { turned: [1] }), sees: 'btn_accept' },
    'the window of the belfry': { ...playsHeld('TamberluneFinalWheel'), ...free },
    'the gamble': { ...playsHeld('DiceRoomGamble', { doublings: 2, sector: 4, end: '' }), sees: 'item_0' },
    'the gamble, lost': { ...playsHeld('DiceRoomGamble', { doublings: 2, sector: 4, end: 'lost' }), sees: 'btn_lost' },
    'the program of a cinema': { ...playsHeld('SilverScreenEpisodes'), taps: ['item_2'], ...free },
    'the program of a cinema, a film': { ...playsHeld('SilverScreenEpisodes', { turned: [4] }), sees: 'btn_backToGame' },
    'the major prize': { ...playsHeld('CanalCarnivalMajor', { turned: [3, 7] }), ...free },
    'the major prize, won': { ...playsHeld('CanalCarnivalMajor', { turned: [3, 7, 5] }), sees: 'btn_backToGame' },
    'free spins, ponies': { ...playsHeld('PoniesFreeSpinsWheel'), ...free },
    'free spins, countdown': { ...playsHeld('CountdownFreeSpinsWheel'), ...free },
    'free spins, super countdown': { ...playsHeld('CountdownSuperFreeSpinsWheel'), ...free },
    'free spins, sundial': { ...playsHeld('SundialFreeSpinsWheel'), ...free },
  },
);
