import { button, type Child, column, container, full, holder, looks, row, scene, sprite, text, to } from '../../../engine/scenes/source.ts';
import { themedFrame } from '../../../framework/look/arena.ts';
import { captionButton, closeButton, mark } from '../../../framework/look/buttons.ts';
import { showingOnly } from '../../../framework/look/controls.ts';
import { floating, halo, rays } from '../../../framework/look/parts.ts';
import { arriving } from '../../../framework/look/popups.ts';
import { card, golden, themes, well } from '../../../framework/look/theme.ts';

const theme = themes.jungle;
const choice = (id: string, ...more: Child[]) => looks({ id }, { off: well({}), on: card(golden, {}, more) });

const option = button(
  'optionBtn',
  { size: [112, 150] },
  choice('optionStates'),
  holder('optionImage', { at: 'top', y: 14, size: [88, 88] }),
  text('', 'label-small', { id: 'optionTxt', at: 'bottom', y: -12, size: [100, 26] }),
);
const reason = button(
  'reasonWidget',
  { size: [296, 60] },
  choice('reasonStates', mark('check', 26, { at: 'left', x: 12 })),
  text('', 'label-small', { id: 'reasonsTxt', size: full, margin: [40, 4, 40, 6], fontSize: 26 }),
);

const lines = (count: number) => to({ alpha: [0, 1], y: count > 4 ? 0 : -10 }, 200);

const feedback = container(
  { size: [680, 500], y: 30, fit: 0.86, states: arriving('hero', 'steps') },
  themedFrame(theme, rays(800, theme.glow, { y: -250, alpha: 0.2 })),
  container({ id: 'hero', at: 'top', y: -90, size: [150, 150] }, halo(280, theme.glow), holder('featureImage', floating(6))),
  container(
    {
      id: 'steps',
      states: showingOnly({
        question: ['options', 'buttons', 'submitting'],
        reasons: ['reasonsContainer', 'buttons', 'submitting'],
        review: ['stars', 'buttons', 'rateBtn'],
        final: ['thankYouImage'],
      }),
    },
    text('', 'label', { id: 'questionTxt', at: 'top', y: 68, size: [600, 60], fontSize: 34, wrap: true, align: 'middle' }),
    row({ id: 'options', gap: 10, size: ['own', 'own'] }),
    container(
      {
        id: 'reasonsContainer',
        states: {
          reasons3: lines(3),
          reasons4: lines(4),
          reasons5: lines(5),
          reasons6: lines(6),
          hideReasons: to({ alpha: 0 }, 180, 'in'),
        },
      },
      column({ id: 'reasons', y: -8, columns: 2, gap: 8, size: ['own', 'own'] }),
      text('survey_choose_more', 'small', { id: 'chooseMoreTxt', y: 112 }),
    ),
    row(
      { id: 'stars', gap: 8, size: ['own', 'own'] },
      Array.from({ length: 5 }, (_, i) => sprite('ui/star', { size: [104, 104], ...floating(8, 2000, i / 5) })),
    ),
    holder('thankYouImage', { y: 50, size: [260, 260] }),
    row(
      { id: 'buttons', at: 'bottom', y: -32, gap: 16, size: ['own', 'own'] },
      captionButton('laterBtn', 'survey_later', { colour: 'blue', size: [200, 72] }),
      container({ id: 'submitting', size: [280, 80] }, captionButton('submitBtn', '', { textId: 'submitTxt', size: [280, 80] })),
      captionButton('rateBtn', 'survey_rate', { size: [280, 80] }),
    ),
  ),
  closeButton(),
);

export default [
  scene('SatisfactionBox/FeedbackPopup/sceneFeedbackPopup.object', feedback),
  scene('SatisfactionBox/FeedbackPopup/sceneOption.object', option),
  scene('SatisfactionBox/FeedbackPopup/sceneReason.object', reason),
];
