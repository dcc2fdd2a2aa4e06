import { container, full, on, par, row, scene, sprite, type Step, text, to, wait } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { tierStates } from '../loyalty/api.ts';
import { FREE_BADGES_SUFIX } from './values.ts';

const pictures: Readonly<Record<string, string>> = {
  allBalls: 'allBalls',
  goldBall: 'goldBall',
  GlimClub: 'club',
  GlimClubV2: 'clubV2',
  VipBonusFree: 'vip',
  ShowPrasFree: 'vip',
  ...Object.fromEntries(Object.entries(tierStates).map(([tier, look]) => [`${tier}${FREE_BADGES_SUFIX}`, `tier-${look}`])),
};
const arrive = (picture: string): Step => [
  on('badgeIcon', to({ picture: `LottoBonus/Badges/${picture}` })),
  par(to({ alpha: [0, 1] }, 120), to({ scale: [0.4, 1] }, 380, 'spring')),
  wait(520),
];

export default scene(
  'LottoBonus/Badges/sceneLottoBonusBadges.object',
  container(
    {
      id: 'badges',
      size: [380, 92],
      fit: 1,
      alpha: 0,
      states: {
        default: par(to({ alpha: 0 }, 180, 'in'), to({ scale: 0.7 }, 180, 'in')),
        ...Object.fromEntries(Object.entries(pictures).map(([state, picture]) => [state, arrive(picture)])),
      },
    },
    halo(300, '#ffd84a', { alpha: 0.5 }),
    sprite('ui/field', { size: full, margin: [30, 8, 0, 8] }),
    sprite('LottoBonus/Badges/allBalls', { id: 'badgeIcon', at: 'left', x: -4, size: [96, 96] }),
    container(
      { margin: [100, 8, 14, 8] },
      text('', 'label', { id: 'badgeNameTxt', at: 'left', size: ['58%', 56], align: 'left', wrap: true, fontSize: 23 }),
      row(
        { at: 'right', size: ['own', '100%'] },
        text('+', 'amount', { fontSize: 42 }),
        text('', 'amount', { id: 'txt_multiplier', size: ['own', 60], fontSize: 46 }),
        text('%', 'amount', { fontSize: 38 }),
      ),
    ),
  ),
);
