/*
 * Lays out the booster parcel game as one scene with four screens over a shared backdrop: the
 * parcel to tap, the choice between two offers, the question before leaving, and the notice about
 * missing gems. Each screen starts hidden and is driven by its `show` and `hide` states. `show`
 * makes it visible before the fade, and `hide` switches it off only after the fade, or the
 * animation would not be seen. Texts that are empty here have ids, by which their content can be
 * set.
 */
import {
  type Child,
  container,
  forever,
  full,
  type Look,
  par,
  scene,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../../engine/scenes/source.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { floating, halo, rays, withIcon } from '../../../framework/look/parts.ts';
import { stage } from '../../../framework/look/popups.ts';

/** One of the four screens. The others are hidden meanwhile. */
const screen = (id: string, ...children: Child[]): SourceNode =>
  container(
    {
      id,
      hidden: true,
      states: {
        show: [to({ visible: true }), par(to({ alpha: [0, 1] }, 160), to({ scale: [0.8, 1] }, 320, 'spring'))],
        hide: [par(to({ alpha: 0 }, 140, 'in'), to({ scale: 0.9 }, 140, 'in')), to({ visible: false })],
      },
    },
    children,
  );

/**
 * The side margins keep the title off the ribbon's tails: of 660 in width, 660 - 2 * 84 = 492 are
 * left for the words. `look` is spread last, so a caller can override the size as well as the
 * place.
 */
const ribbon = (title: string, look: Look = {}): SourceNode =>
  container(
    { size: [660, 92], ...look },
    sprite('ui/ribbon-red', { size: full }),
    text(title, 'title', { size: full, margin: [84, 8, 84, 12] }),
  );

/**
 * The frame that both offers share. `spins` is the id of the big number, not its content, and has
 * to differ between the cards because they stand in the same scene. The button comes after the
 * other children, so that no picture covers it. Side by side the cards are centred at -210 and
 * 210, which leaves 420 - 330 = 90 between them; in the upright layout they stand one above the
 * other.
 */
const card = (ground: 'teal' | 'pink', spins: string, button: SourceNode, look: Look, ...children: Child[]): SourceNode =>
  container(
    { size: [330, 400], ...look },
    sprite(`ui/panel-${ground}`, { size: full }),
    halo(340, '#ffffff', { y: -70, alpha: 0.35 }),
    text('', 'shout', { id: spins, at: 'top', y: 20, size: [260, 140], fontSize: 124 }),
    text('booster_spins', 'title', { at: 'top', y: 158, size: [290, 40], fontSize: 34 }),
    children,
    button,
  );

/**
 * The teal card shows one of these, the pink card a row of three at a smaller scale.
 */
const wild = (look: Look): SourceNode => sprite('BoosterBonusEpisodes2/wild', look);

/**
 * A badge on the corner of the pink card. It holds `txt_addedSpins`; the figure in gems,
 * `txt_gems`, stands below the card's button instead.
 */
const price = container(
  { at: 'top right', x: 30, y: -26, size: [120, 120] },
  sprite('ui/burst-red', { size: full }),
  text('', 'title', { id: 'txt_addedSpins', size: [92, 56], fontSize: 44, angle: 8 }),
);

/**
 * The parcel moves in two ways, on two nodes: the outer container floats while the sprite inside
 * the button shakes, so neither animation overwrites the other. One round of the shake takes 1400
 * + 70 + 90 + 80 + 90 = 1730 and ends at angle 0, which lets it repeat without a jump.
 */
export default scene(
  'BoosterBonus/Harbour_0/scene.object',
  container(
    {},
    stage('blue'),
    screen(
      'intro',
      ribbon('booster_parcel', { y: -250, upright: { y: -480 } }),
      rays(760, '#ffe46a', { alpha: 0.6, y: 20, upright: { scale: 1.7 } }),
      container(
        { id: 'parcel', y: 30, size: [340, 340], ...floating(14), upright: { scale: 1.8 } },
        {
          kind: 'button',
          id: 'btn_intro',
          size: full,
          children: [
            sprite('BoosterBonusEpisodes2/parcel', {
              size: [330, 330],
              states: {
                shake: forever(wait(1400), to({ angle: -6 }, 70), to({ angle: 6 }, 90), to({ angle: -4 }, 80), to({ angle: 0 }, 90)),
              },
              state: 'shake',
            }),
          ],
        },
      ),
      text('booster_tap', 'title', { y: 262, size: [520, 44], fontSize: 36, upright: { y: 480, scale: 1.6, size: [430, 44] } }),
    ),
    screen(
      'selection',
      ribbon('booster_choose', { y: -290, upright: { y: -566 } }),
      card(
        'teal',
        'txt_spins',
        captionButton('btn_play', 'booster_take', { at: 'bottom', y: 30, size: [260, 82], colour: 'blue' }),
        {
          x: -210,
          y: 24,
          upright: { x: 0, y: -248, scale: 1.12 },
        },
        wild({ y: 56, scale: 0.72 }),
        text('booster_wild', 'caption', { y: 116, size: [290, 32], fontSize: 26 }),
      ),
      card(
        'pink',
        'txt_upgradedSpins',
        captionButton('btn_store', 'booster_upgrade', {
          at: 'bottom',
          y: 40,
          size: [280, 96],
          below: withIcon('ui/gem', 30, text('', 'badge', { id: 'txt_gems', fontSize: 26 })),
        }),
        { x: 210, y: 24, upright: { x: 0, y: 336, scale: 1.12 } },
        [-90, 0, 90].map((x) => wild({ x, y: 40, scale: 0.56 })),
        text('', 'caption', { id: 'txt_wilds', y: 98, size: [290, 32], fontSize: 26 }),
        sprite('BoosterBonusEpisodes2/rocket', { at: 'top left', x: -56, y: -46, size: [130, 130], ...floating(8, 2200) }),
        price,
      ),
      closeButton('btn_back', { x: -28, y: 28, size: 64, safe: true }),
    ),
    screen(
      'question',
      sprite('BoosterBonusEpisodes2/parcel', { y: -130, size: [230, 230], angle: -8, upright: { y: -320, scale: 2.2 } }),
      text('booster_sure', 'title', { y: 20, size: [680, 64], fontSize: 52, upright: { y: 40, scale: 1.5, size: [460, 64] } }),
      halo(100, '#0a0220', { y: 80, size: [820, 130], alpha: 0.55, upright: { y: 160, scale: 1.5 } }), // the rays run behind the words
      text('', 'label', {
        id: 'txt_loss',
        y: 80,
        size: [640, 60],
        wrap: true,
        fontSize: 29,
        upright: { y: 160, scale: 1.5, size: [440, 76] },
      }),
      captionButton('btn_no', 'booster_stay', { x: -160, y: 180, size: [270, 86], upright: { x: 0, y: 320, scale: 1.4 } }),
      captionButton('btn_yes', 'booster_leave', { x: 160, y: 180, size: [270, 86], colour: 'red', upright: { x: 0, y: 470, scale: 1.4 } }),
    ),
    screen(
      'noCoins',
      halo(600, '#8ad0ff', { y: -120, upright: { y: -240, scale: 1.6 } }),
      sprite('BoosterBonusEpisodes2/gem', { y: -120, size: [340, 340], upright: { y: -240, scale: 1.5 } }),
      text('booster_no_gems', 'title', {
        y: 108,
        size: [1000, 90],
        fontSize: 76,
        wrap: true,
        upright: { y: 150, scale: 1.15, size: [600, 210] },
      }),
      captionButton('btn_noCoinsBack', 'booster_back', { y: 230, size: [290, 96], upright: { y: 400, scale: 1.4 } }),
    ),
  ),
);
