/** How much a deluxe board has: balls, balls in its drum, and golden pegs. Each has a number and a bar, along which markers light up. */

import type { ProgressNode } from '../../engine/nodes/progress.ts';
import { holder, label, progress, sceneView, states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { easeOut, move, par, type Step, wait } from '../../runtime/steps.ts';
import { words } from '../../runtime/words.ts';
import { createViewCopies } from './board.ts';
import { jackpotBallsOf, type PachinkoGameModel } from './model.ts';

export const growthParts = {
  leftNumber: label('leftSKUsPinTxt'),
  leftMarkers: holder('leftSKUsPinmarkersPlace'),
  leftBar: progress('leftSKUsPinprogress'),
  leftSaved: label('leftSKUsPinSavedTxt'),
  bigNumber: label('bigSKUsPinTxt'),
  bigMarkers: holder('bigSKUsPinmarkersPlace'),
  bigBar: progress('bigSKUsPinprogress'),
  bigSaved: label('bigSKUsPinSavedTxt'),
  rightNumber: label('rightSKUsPinTxt'),
  rightMarkers: holder('rightSKUsPinmarkersPlace'),
  rightBar: progress('rightSKUsPinprogress'),
  rightSaved: label('rightSKUsPinSavedTxt'),
};
const sides = ['left', 'big', 'right'] as const;
const amountsOf = (board: PachinkoGameModel) => ({
  left: board.balls.length,
  big: jackpotBallsOf(board),
  right: board.totalGoldenPegsCount,
});

const Marker = sceneView('PachinkoWinPopups/sceneMarker.object', { marker: states('marker', 'off', 'on') });
const mostMarkers = 12;
const fillMs = 900;

/** From wherever the bar stands to its share of the whole. */
function fill(markers: readonly View<typeof Marker.parts>[], bar: ProgressNode, share: number): Step {
  const lit = Math.round(share * markers.length);
  return par(
    move(bar, { value: share }, fillMs, easeOut),
    ...markers.map(({ marker }, i) =>
      i < lit ? [wait((fillMs * i) / markers.length), () => void (marker.state = 'on')] : () => void (marker.state = 'off'),
    ),
  );
}

/** Gives what shows one of the boards, measured by the best of them. */
export async function growth(host: Host, view: View<typeof growthParts>, boards: readonly PachinkoGameModel[]) {
  const most = (side: (typeof sides)[number]) => Math.max(...boards.map((board) => amountsOf(board)[side]));
  const markersOn = async (side: (typeof sides)[number]) =>
    (await createViewCopies(host, Marker, view[`${side}Markers`], Math.min(mostMarkers, most(side)))).map((made) => made.view);
  const [left, big, right] = await Promise.all(sides.map(markersOn));
  const markers = { left: left!, big: big!, right: right! };
  return (me: Host, board: PachinkoGameModel): void => {
    const amounts = amountsOf(board);
    for (const side of sides) {
      const amount = amounts[side];
      view[`${side}Number`].text = amount > 0 ? String(amount) : '';
      // Nothing of it: the board promises a bigger prize instead.
      view[`${side}Saved`].text = amount > 0 ? '' : words(me, 'pachinko_bigger_prize');
      me.start((one) => one.animate(fill(markers[side], view[`${side}Bar`], amount / (most(side) || 1))));
    }
  };
}
