import { type BonusGameEntry, editions } from '../../api.ts';

export default [
  { types: editions('PodiumWheels', '_mfe'), assets: 'RoundPodium', load: () => import('./podium.ts') },
  { types: ['CaptainsWheel'], assets: 'RoundShip', load: () => import('./ship.ts') },
  { types: editions('VaultWheel', '_mfe'), assets: 'RoundVault', load: () => import('./vault.ts') },
  { types: editions('TigerTrails', '_mfe'), assets: 'RoundTigers', load: () => import('./tigers.ts') },
] satisfies BonusGameEntry[];
