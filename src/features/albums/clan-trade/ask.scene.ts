import { button, container, full, holder, list, row, scene, scrollBar, sprite, text } from '../../../engine/scenes/source.ts';
import { captionButton, roundButton } from '../../../framework/look/buttons.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { floating, glint, halo } from '../../../framework/look/parts.ts';
import { present } from '../../../framework/look/popups.ts';
import { scrollBarScenes } from '../../../framework/look/scroll-bar.ts';
import { card, golden, well } from '../../../framework/look/theme.ts';
import { tick } from '../../../framework/look/tiles.ts';

const popup = present(
  { size: [1020, 620], tall: [680, 1300], title: 'clan_trade_title', ground: 'purple', close: 'closeBtn' },
  container(
    { at: 'left', size: [250, '100%'], upright: { at: 'top', size: ['100%', 190] } },
    container(
      { at: 'top', y: 20, size: [210, 210], upright: { at: 'left', x: 10, y: 0, size: [180, 180] } },
      halo(280, '#ffffff', { alpha: 0.35 }),
      sprite('ask_for_glim_cardsv2/fan', { size: full, stretch: 'fit', ...floating(6) }),
      glint(70, { x: 50, y: -60 }),
    ),
    text('', 'label', {
      id: 'chosenTxt',
      at: 'bottom',
      y: -130,
      size: ['100%', 76],
      wrap: true,
      fontSize: 27,
      upright: { at: 'top right', x: -10, y: 18, size: [380, 60] },
    }),
    captionButton('askClanBtn', '', {
      textId: 'askClanTxt',
      at: 'bottom',
      y: -28,
      size: [250, 84],
      upright: { at: 'bottom right', x: -50, y: -18, size: [290, 84] },
    }),
  ),
  container(
    { margin: [274, 8, 0, 4], upright: { margin: [0, 204, 0, 4] } },
    row(
      { at: 'top', size: ['100%', 58], gap: 12 },
      roundButton('previousSetBtn', 'arrow-left', { colour: 'blue', size: 56 }),
      container(
        { size: ['100%', 50] },
        well({ size: full }),
        text('', 'label', { id: 'setTxt', size: full, margin: [14, 2, 14, 4], fontSize: 27 }),
      ),
      roundButton('nextSetBtn', 'arrow-right', { colour: 'blue', size: 56 }),
    ),
    list('askCards', { size: full, margin: [0, 70, 16, 0], columns: 5, gap: 4, centersFew: true, upright: { columns: 3 } }),
    scrollBar('askCards', 'ui/progress-gold', { id: 'askCardsBar', at: 'right', size: [6, '86%'], y: 34, track: 'ui/progress-track' }),
  ),
);

const item = container(
  { size: ['100%', 206], upright: { size: ['100%', 226] } },
  container(
    {
      id: 'askCardLook',
      size: [134, 168],
      scale: 0.94,
      upright: { scale: 1.3 },
      state: 'other',
      states: showingOnly({
        other: [],
        chosen: ['askCardChosen'],
        asked: ['askCardAsked'],
        owned: ['askCardOwned'],
        kept: ['askCardKept'],
      }),
    },
    card(golden, { id: 'askCardChosen', edge: 'gold', margin: -5, hidden: true }),
    holder('smallCard', { size: [134, 164] }),
    tick(40, { id: 'askCardOwned', at: 'top right', hidden: true }),
    sprite('ui/clock', { id: 'askCardAsked', at: 'top right', size: [42, 42], hidden: true }),
    sprite('ui/lock', { id: 'askCardKept', size: [64, 64], hidden: true }),
  ),
  button('askCardBtn', { size: full }),
);

export default [
  scene('Wall/TradeArenaPopups/sceneAskForGlimCards@.object', popup),
  scene('Wall/TradeArenaPopups/sceneAskCard.object', item),
  ...scrollBarScenes('Wall/TradeArenaPopups'),
];
