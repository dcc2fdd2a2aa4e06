import { button, container, full, holder, on, par, row, scene, sound, sprite, text, to } from '../../../engine/scenes/source.ts';
import { floating, glint, halo, rays } from '../../../framework/look/parts.ts';
import { pageArriving } from '../../../framework/look/popups.ts';

/** Trembles, and then flies open. */
const opens = [
  to({ angle: -5 }, 80),
  to({ angle: 6 }, 90),
  to({ angle: -7 }, 90),
  to({ angle: 0, scale: 1.12 }, 160, 'spring'),
  sound('GlimCards/Pack/tear'),
  par(to({ scale: 1.5, alpha: 0 }, 520)),
] as const;

/** Side by side; upright, two stand above the third. */
const places = [
  { x: -300, upright: { x: -160, y: -205 } },
  { x: 0, upright: { x: 160, y: -205 } },
  { x: 300, upright: { x: 0, y: 205 } },
] as const;
const pack = (season: 'Winter' | 'Spring' | 'Summer', i: number) => {
  const name = season.toLowerCase();
  return button(
    `allStar${season}Btn`,
    { size: [260, 340], x: places[i]!.x, upright: { size: [290, 380], ...places[i]!.upright } },
    halo(420, '#fff3c0', { alpha: 0.5 }),
    container(
      { id: `${name}Pack`, states: { [`Open${season}`]: [...opens] } },
      container(
        { ...floating(6, 3200, i / 3) },
        holder(`${name}Picture`, { size: full }, sprite(`GlimCards/SeasonPack/${name}`, { size: full, stretch: 'fit' })),
      ),
      glint(80, { at: 'top right', x: -20, y: 30 }, 3000 + i * 700),
    ),
  );
};

export default scene(
  'GlimCardsVer2/Popups/LegacyCardsPackage/sceneAllStarPacksPopup@.object',
  container(
    { states: pageArriving('packs') },
    rays(1500, '#8ad8ff', { alpha: 0.4 }),
    container(
      {
        id: 'blueGlow',
        states: { ShowGlow: on('glowLight', to({ alpha: [0, 0.8] }, 300)), HideGlow: on('glowLight', to({ alpha: 0 }, 200)) },
      },
      halo(1100, '#4ab8ff', { id: 'glowLight', alpha: 0 }),
    ),
    container(
      { safe: true },
      container(
        {
          id: 'headLine',
          at: 'top',
          y: 40,
          size: [660, 100],
          upright: { y: 220 },
          states: {
            ShowAppearanceWowBigRibbon: [
              sound('GlimCards/Pack/wow'),
              par(to({ scale: [2, 1] }, 320, 'spring'), to({ alpha: [0, 1] }, 120)),
            ],
          },
        },
        sprite('ui/ribbon-gold', { size: full }),
        text('pack_wow', 'title', { size: full, margin: [72, 8, 72, 12], fontSize: 56 }),
      ),
      container(
        {
          id: 'headLineSmall',
          at: 'top',
          y: 150,
          size: [600, 50],
          upright: { y: 344 },
          states: {
            ShowTopChoosePackage: on('chooseTxt', par(to({ alpha: [0, 1] }, 200), to({ scale: [0.8, 1] }, 240, 'spring'))),
            HideHeadLineSmall: on('chooseTxt', to({ alpha: 0 }, 160)),
          },
        },
        text('pack_choose', 'label', { id: 'chooseTxt', size: full, fontSize: 34, alpha: 0 }),
      ),
      container(
        { upright: { margin: [0, 400, 0, 360] } },
        container(
          { id: 'packs', y: 50, size: [860, 340], upright: { y: 0, size: [610, 790], fit: 1 } },
          pack('Winter', 0),
          pack('Spring', 1),
          pack('Summer', 2),
        ),
      ),
      container(
        {
          id: 'nessaPack',
          at: 'bottom',
          y: -14,
          size: [420, 110],
          upright: { y: -240 },
          states: {
            ShowAppearanceNessaPack: [sound('GlimCards/Pack/arrives'), par(to({ y: [140, 0] }, 360, 'spring'), to({ alpha: [0, 1] }, 120))],
          },
        },
        row(
          { size: ['own', '100%'], gap: 12 },
          sprite('ui/cards', { size: [84, 84], stretch: 'fit' }),
          text('pack_chooseInfo', 'label', { size: ['own', 40], fontSize: 26 }),
        ),
      ),
    ),
  ),
);
