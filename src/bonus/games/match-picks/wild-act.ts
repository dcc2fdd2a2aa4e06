import { matchBoard } from './match-board.ts';
import { stars } from './stars.ts';

/** Fifteen little stages: whoever appears three times is wild until the machine's free spins end. */
export default matchBoard({
  scenes: ['BonusCarnival/scene@.object'],
  count: 15,
  features: stars,
  shows: (star, { set, play, click }) => [set('wonIcon', stars[star]!), play('wild', 'show'), click('btn_close'), play('wild', 'hide')],
});
