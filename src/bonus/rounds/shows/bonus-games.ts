import { type BonusGameEntry, editions } from '../../api.ts';

export default [
  { types: editions('LanternBattle', '_mfe'), assets: 'RoundBattle', load: () => import('./battle.ts') },
  { types: editions('MonsterRing', '_mfe'), assets: 'RoundMonsters', load: () => import('./monsters.ts') },
] satisfies BonusGameEntry[];
