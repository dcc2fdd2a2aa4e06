/*
 * Lays out the ace challenge: a page with the progress towards four milestones, a page for the
 * player's own aces, and the parts that go into the first page's holders. The parts take the full
 * size of whatever holds them, so the holders decide their measures. Numbers and amounts are empty
 * texts that code fills by id. Most blocks have a second set of measures for upright screens, and
 * a change to one form usually calls for a look at the other.
 */
import {
  column,
  container,
  fill,
  full,
  holder,
  on,
  par,
  progress,
  row,
  scene,
  sound,
  sprite,
  type States,
  text,
  to,
  visible,
} from '../../../engine/scenes/source.ts';
import { captionButton, closeButton } from '../../../framework/look/buttons.ts';
import { confetti } from '../../../framework/look/particles.ts';
import { floating, glint, halo, landscape, rays } from '../../../framework/look/parts.ts';
import { pageArriving } from '../../../framework/look/popups.ts';
import { card, golden, themes } from '../../../framework/look/theme.ts';

/**
 * The const assertion makes this a pair; without it the type would be a list of strings of any
 * length.
 */
const own = ['own', 'own'] as const;

/** Of a milestone: reached, the next one, and those behind it. */
const indication = (lit: string): States => ({
  active: [to({ alpha: 1, tint: lit }), to({ scale: [1.3, 1] }, 260, 'spring')],
  semiInactive: to({ alpha: 1, tint: '#ffffff' }),
  inactive: to({ alpha: 1, tint: '#ffffff' }),
});
/**
 * The number and the spins take the same state names but light up in different colours, so both
 * have to be set for a milestone to look right. When active, the colour comes first and then the
 * text springs back from 1.3 to its normal size. The spins text ends at 120 + 38 = 158, just above
 * the coins at 162; upright it may wrap and ends at 190, which is why the coins move down to 192.
 */
const milestone = scene(
  'GlimCardsVer2/Popups/AceChallengeComplete/sceneAceMilestone.object',
  container(
    { size: full },
    container(
      { at: 'top', size: [112, 112], ...floating(3, 3000) },
      halo(170, '#90c8ff', { alpha: 0.5 }),
      sprite('GlimCardsVer2/AceChallenge/spade', { size: full }),
      text('', 'title', { id: 'num', y: -2, size: [60, 50], fontSize: 42, states: indication('#ffe45c') }),
    ),
    text('', 'label', {
      id: 'spinsTxt',
      at: 'top',
      y: 120,
      size: ['100%', 38],
      fontSize: 29,
      wrap: true,
      upright: { size: [116, 70] },
      states: indication('#b8ff7a'),
    }),
    row(
      { at: 'top', y: 162, size: ['own', 40], gap: 6, upright: { y: 192 } },
      sprite('ui/coin', { size: [36, 36] }),
      text('', 'amount', { id: 'coinsTxt', fontSize: 29 }),
    ),
  ),
);

/**
 * The wheel spans -8 to 50 from the left edge, so the number's first margin of 52 keeps it clear
 * of the picture. The wheel is 58 high and stands out a little above and below a holder of 48.
 */
const spinCount = scene(
  'GlimCardsVer2/Popups/AceChallengeComplete/sceneSpinCount.object',
  container(
    { size: full },
    sprite('ui/field', { size: full }),
    sprite('ui/wheel', { at: 'left', x: -8, size: [58, 58] }),
    text('', 'number', { id: 'spinCountTxt', size: full, margin: [52, 2, 14, 4], fontSize: 29 }),
  ),
);
/**
 * The picture is drawn at 0.6 over a dark fill, which dims it behind the texts. The margin of -700
 * makes it reach beyond the screen; upright that is undone with 0.
 */
const background = scene(
  'GlimCardsVer2/Popups/AceChallengeComplete/sceneAceChallengeBg.object',
  container(
    { size: full },
    fill('#06143c', { size: full }),
    container({ alpha: 0.6, margin: [0, 0, -700, 0], upright: { margin: 0 } }, landscape('GlimCardsVer2/AceChallenge/court')), // its moon shines beside the title
    rays(1700, '#8ac0ff', { alpha: 0.22 }),
  ),
);

/**
 * The steps run in order: first the sound, then the confetti and the bar's spring side by side.
 * The names party and acesBar are ids in the page below and have to stay the same there.
 */
const reached = [sound('big-win'), par(visible('party'), on('acesBar', to({ scale: [1.1, 1] }, 360, 'spring')))];
/**
 * The marks on the bar follow the milestones' spacing: a holder of 204 and a gap of 8 make 212, so
 * the marks sit at -318, -106, 106 and 318 from the middle. Upright it is 146 + 8 = 154. A change
 * to the holders' width or gap needs the same change in these factors. The hint exists twice,
 * under the title for wide screens and inside the track for upright ones, and "gone" is reversed
 * between them so that one shows at a time. The three blocks named in pageArriving must keep their
 * ids.
 */
const challenge = scene(
  'GlimCardsVer2/Popups/AceChallengeComplete/sceneAceChallengeProgressPopup@.object',
  container(
    { states: pageArriving('acesHead', 'acesTrack', 'acesButtons') },
    holder('background', { size: full }, fill('#06143c', { size: full })),
    container(
      { id: 'popup', size: full, safe: true, states: { waits: to({ alpha: 1 }), reached } },
      column(
        {
          id: 'acesHead',
          at: 'top',
          y: 22,
          size: [1060, 'own'],
          gap: 4,
          narrow: { y: 14, size: [860, 'own'] },
          upright: { y: 130, size: [660, 'own'] },
        },
        text('aces_title', 'title', { size: ['100%', 84], fontSize: 66 }),
        text('', 'amount', { id: 'acesTxt', size: ['100%', 42], fontSize: 33 }),
        text('aces_hint', 'caption', { size: ['100%', 'own'], wrap: true, fontSize: 24, upright: { gone: true } }),
      ),
      container(
        { id: 'acesTrack', y: 46, size: [900, 326], upright: { y: -60, size: [670, 470] } },
        card({ ...themes.royal, dark: '#0a1450' }, { edge: 'gold' }),
        container(
          { id: 'acesBar', at: 'top', y: 24, size: ['94%', 40] },
          sprite('ui/progress-track', { size: full }),
          progress('acesProgress', 'ui/progress-gold', { size: full, margin: 3 }),
          // One above each of the milestones.
          ...[-1.5, -0.5, 0.5, 1.5].map((i) => fill('#7a8cf0', { x: i * 212, size: [5, 32], upright: { x: i * 154 } })),
          glint(50, { at: 'right', x: 10 }, 2600),
        ),
        row(
          { at: 'bottom', y: -18, size: ['own', 226], gap: 8, upright: { y: -130 } },
          ...[1, 2, 3, 4].map((n) => holder(`milestone_${n}`, { size: [204, 226], upright: { size: [146, 226] } })),
        ),
        text('aces_hint', 'caption', {
          gone: true,
          upright: { gone: false, at: 'bottom', y: -24, size: [590, 76] },
          wrap: true,
          fontSize: 25,
        }),
      ),
      holder('spinCountHolder', {
        at: 'top left',
        x: 30,
        y: 24,
        size: [180, 48],
        narrow: { x: 20, y: 16, scale: 0.82 },
        upright: { y: 60 },
      }),
      row(
        { id: 'acesButtons', at: 'bottom', y: -26, size: own, gap: 20, upright: { flow: 'down', y: -110, scale: 1.15 } },
        captionButton('acesBtn', 'aces_show', { colour: 'blue', size: [240, 82], upright: { size: [330, 82] } }),
        captionButton('keepPlayingBtn', 'aces_keepPlaying', { colour: 'blue', size: [290, 82], upright: { size: [330, 82] } }),
        captionButton('collectBtn', 'aces_machine', { size: [330, 90] }),
      ),
      container({ id: 'party', hidden: true }, confetti()),
      closeButton('closeBtn', { x: -24, y: 20 }),
    ),
  ),
);

/**
 * cardsHolder is empty and gets its cards from code: a low, wide area of 1120 by 300, or 660 by
 * 720 upright. Fill, ground and rays lie outside the inner container, so its limits do not cut the
 * backdrop. Of this page only the heading takes part in the arrival.
 */
const mine = scene(
  'GlimCardsVer2/Popups/AceCardButton/sceneAceCardButtonPopup@.object',
  container(
    { states: pageArriving('acesMine') },
    fill('#08143c', { size: full }),
    sprite('kit/ground-light', { size: ['130%', '130%'], tint: '#2a60e0' }),
    rays(1800, '#8ab4ff', { alpha: 0.35 }),
    container(
      { safe: true },
      column(
        { id: 'acesMine', at: 'top', y: 44, size: [800, 'own'], gap: 2, upright: { y: 150, size: [660, 'own'] } },
        text('aces_mine', 'title', { size: ['100%', 84], fontSize: 66 }),
        text('', 'label', { id: 'countTxt', size: ['100%', 44], fontSize: 34, tint: golden.light }),
      ),
      container({ id: 'cardsHolder', y: 20, size: [1120, 300], upright: { y: -20, size: [660, 720] } }),
      captionButton('machineBtn', 'aces_machine', { at: 'bottom', y: -36, size: [330, 88], upright: { y: -140 } }),
      closeButton('closeBtn', { x: -24, y: 24 }),
    ),
  ),
);

/**
 * Two of these are whole pages, challenge and mine; the other three are the parts for holders.
 */
export default [challenge, milestone, background, spinCount, mine];
