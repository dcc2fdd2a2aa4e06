import { type BonusGameEntry, editions } from '../../api.ts';

/** How many machines have the record; each has a type of its own, by its index. */
const BONUSES_COUNT = 3;
const recordType = (index: number) => `RepeatWinWheel${index}`;

export default [
  { types: Array.from({ length: BONUSES_COUNT }, (_, i) => recordType(i)), assets: 'BonusRecord', load: () => import('./record.ts') },
  { types: ['KestwillowWheel'], assets: 'BonusWindmill', load: () => import('./windmill.ts') },
  { types: editions('PointsNorthWheel', '_mfe'), assets: 'BonusCompass', load: () => import('./compass.ts') },
  { types: ['TamberluneMissionSelectorWheel'], assets: 'BonusBelfry', load: () => import('./missions.ts') },
  { types: ['TamberluneMissionSelectorWheelWithoutSkipX'], assets: 'BonusBelfry', load: () => import('./missions-without-skip.ts') },
  { types: ['TamberluneFinalWheel'], assets: 'BonusBelfry', load: () => import('./rose-window.ts') },
  { types: ['DiceRoomGamble'], assets: 'WheelGameModule', load: () => import('./gamble.ts') },
  { types: ['PoniesFreeSpinsWheel'], assets: 'MultiWheel/Ponies', load: () => import('./free-spins-ponies.ts') },
  { types: ['CountdownFreeSpinsWheel'], assets: 'MultiWheel/Countdown', load: () => import('./free-spins-countdown.ts') },
  // Other machines have the same wheels for super free spins, under types of their own.
  {
    types: ['CountdownSuperFreeSpinsWheel', ...editions('BrassvaneSuperFreeSpin', 'Glimquest')],
    assets: 'MultiWheel/Countdown',
    load: () => import('./free-spins-countdown-super.ts'),
  },
  { types: ['SundialFreeSpinsWheel'], assets: 'MultiWheel/Sundial', load: () => import('./free-spins-sundial.ts') },
  { types: editions('PemberloxSuperFreeSpin', 'Glimquest'), assets: 'MultiWheel/Sundial', load: () => import('./free-spins-sundial.ts') },
  { types: editions('SilverScreenEpisodes', '_mfe'), assets: 'BonusEpisodes', load: () => import('./episodes.ts') },
  { types: editions('CanalCarnivalMajor', '_mfe'), assets: 'BonusMajor', load: () => import('./major.ts') },
] satisfies BonusGameEntry[];
