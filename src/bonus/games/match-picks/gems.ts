import { matchBoard } from './match-board.ts';

export const gems = ['diamond', 'ruby', 'sapphire', 'emerald'] as const;
const folder = 'PickBonus/Seam/game';

/** Rocks in a mine: three gems of one kind win what they are worth. */
export default matchBoard({
  scenes: [`${folder}/scene@.object`, `${folder}/scene_start@.object`, `${folder}/scene_end@.object`],
  holder: 'FeatureTopMostHolder',
  count: 12,
  features: gems,
  start: ({ play, click }) => [play('start_popup', 'show'), click('btn_start'), play('start_popup', 'hide')],
});
