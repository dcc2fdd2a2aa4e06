import type { SceneNode } from '../../../engine/nodes/node.ts';
import { sound } from '../../../framework/motion/motion.ts';
import { build, holder, type SceneView, sceneView, states, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { play } from '../../../runtime/steps.ts';
import type { StampBoardType } from './api.ts';
import { beginsNextCard } from './model.ts';
import { type StampMiniGameRewardModel, type StampType, stampTypes } from './server.ts';

const stampParts = { stamp: states('stamp', 'empty', 'full', 'appearing'), kind: states('stampKind', ...stampTypes) };
const stampView = (name: string) => sceneView(`StampCardsIndication/${name}.object`, stampParts);
/** One stamp: for coins, for gems, or of the booster with which several tiles win. */
const stampIcons: Readonly<Record<StampBoardType | 'MULTI_HIT', SceneView<typeof stampParts>>> = {
  COINS: stampView('sceneCoin'),
  GEMS: stampView('sceneGem'),
  MULTI_HIT: stampView('sceneMultiHit'),
};
export async function buildStamp(host: Host, into: SceneNode, board: StampBoardType | 'MULTI_HIT', type: StampType = 'REGULAR') {
  into.disposeChildren();
  const view = await build(host, stampIcons[board], into);
  view.kind.state = type;
  return view;
}

const slotIds = [0, 1, 2, 3, 4, 5].map((place) => `_stampItem${place}`);
export const stampRowParts = {
  panel: states('bottomPanel', 'StaticPosition', 'StaticPositionDoubleStamp', 'Away'),
  ...Object.fromEntries(slotIds.map((id) => [id, holder(id)])),
};

/** The places of the card. Those that have just been granted are still empty. */
export async function stampRow(
  host: Host,
  view: View<typeof stampRowParts>,
  game: Pick<StampMiniGameRewardModel, 'boardType' | 'stampsAmount' | 'previousStamps' | 'grantedStamps' | 'stampsTypes'>,
) {
  const { boardType, stampsAmount, previousStamps, grantedStamps, stampsTypes } = game;
  const slots = slotIds.map((id) => (view as Readonly<Record<string, SceneNode>>)[id]!);
  slots.forEach((slot, place) => void (slot.hidden = place >= stampsAmount));
  const places = slots.slice(0, stampsAmount).map((slot) => slot.find('stampHolder')!);
  const stamps = await Promise.all(places.map((into, place) => buildStamp(host, into, boardType, stampsTypes[place])));
  stamps.forEach(({ stamp }, place) => void (stamp.state = place < previousStamps ? 'full' : 'empty'));
  const isDouble = beginsNextCard(game);
  view.panel.state = isDouble ? 'StaticPositionDoubleStamp' : 'StaticPosition';

  const hit = async (place: number) => {
    const stamp = stamps[place];
    if (stamp) await host.animate(sound('StampCards/stamp'), play(stamp.stamp, 'appearing'));
  };
  return {
    /** The granted stamps come down, one after the other. */
    async land(): Promise<void> {
      const last = Math.min(previousStamps + grantedStamps, stampsAmount);
      for (let place = previousStamps; place < last; place++) await hit(place);
      if (!isDouble) return;
      // The second one is the first of the next card.
      stamps[0] = await buildStamp(host, places[0]!, boardType, stampsTypes.at(-1));
      await hit(0);
      stamps[0].stamp.state = 'full';
    },
  };
}
