import { container, full, looks, on, par, scene, sound, sprite, text, to, wait } from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { tierStates } from '../loyalty/api.ts';
import { badgeKinds } from './values.ts';

const picture = (name: string) => sprite(`MegaBonus/IntroBadges/${name}`, { size: full });

const badge = container(
  {
    id: 'introBadge',
    size: [540, 330],
    fit: 1,
    alpha: 0,
    states: {
      Show: [
        sound('level-up', 0.6),
        par(
          to({ alpha: [0, 1] }, 140),
          to({ scale: [0.3, 1], y: [0, 0] }, 420, 'spring'),
          on('badgeValueTxt', to({ scale: 0 }), wait(260), to({ scale: 1 }, 360, 'spring')),
        ),
        wait(560),
        par(to({ scale: 0.5, x: -420 }, 300, 'in'), to({ alpha: 0 }, 300, 'in')),
        to({ x: 0 }),
      ],
    },
  },
  rays(560, '#fff0a0', { alpha: 0.5 }),
  halo(480, '#ffd84a', { alpha: 0.6 }),
  container(
    { at: 'top', y: 4, size: [172, 172] },
    looks(
      { id: 'badgeKind' },
      Object.fromEntries(
        badgeKinds.map((kind) => [
          kind,
          kind === 'pxs'
            ? looks({ id: 'pxsIcons' }, Object.fromEntries(Object.values(tierStates).map((tier) => [tier, picture(`tier-${tier}`)])))
            : picture(kind),
        ]),
      ),
    ),
  ),
  container(
    { at: 'top', y: 166, size: [430, 62] },
    sprite('ui/ribbon-purple', { size: full }),
    text('', 'label', { id: 'badgeNameTxt', size: full, margin: [66, 6, 66, 10], fontSize: 30 }),
  ),
  text('', 'shout', { id: 'badgeValueTxt', at: 'bottom', size: [420, 100], fontSize: 78 }),
);

export default scene('MegaBonus/IntroBadges/sceneBadges@.object', badge);
