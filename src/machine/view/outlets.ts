import { Placement } from '../../engine/layout/layout.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import { offer } from '../../framework/screen/outlets.ts';
import { Screen } from '../../framework/screen/screen.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import * as api from '../api.ts';
import { sidePanels } from '../entries.ts';
import { topMostHolder } from '../presentation.ts';
import { isSidePanelActive } from '../side-panel/api.ts';
import { nodesOf, type Played, watch } from './nodes.ts';

const outlets = {
  topPanel: api.MachineTopSlot,
  leftSide: api.MachineLeftSlot,
  rightSide: api.MachineRightSlot,
  sidePanel: api.MachineSidePanelOutlet,
  ownButton: api.MachineButtonSlot,
  aboveBetContainer: api.AboveBetOutlet,
  aboveBetArrowHolder: api.AboveBetArrowOutlet,
  sideBetContainer: api.SideBetOutlet,
  externalContentContainer: api.ExternalContentOutlet,
  contentContainer: api.PanelContentOutlet,
  mwpIndicationContainer: api.MwpIndicationOutlet,
  [topMostHolder]: api.MachineTopMostOutlet,
};

/** The places of the machine's screen that other features fill. Win box and big button give way to what comes. */
export function offerOutlets(host: Host, slot: Pick<Played, 'entries'>, root: SceneNode): void {
  const ids = Object.keys(outlets) as (keyof typeof outlets)[];
  const nodes = nodesOf(root, ...ids, 'spinSeat', 'winLook');
  watch(host, slot.entries, sidePanels, (areShown) => (nodes.leftSide.state = nodes.rightSide.state = areShown ? 'show' : 'hide'));
  host.on(host.get(IFrames), () => {
    const state = nodes.mwpIndicationContainer.children.length ? 'withParty' : 'alone';
    if (nodes.spinSeat.state !== state) nodes.spinSeat.state = state;
    nodes.winLook.hidden = nodes.contentContainer.children.length > 0;
  });
  const isLeftTaken = isSidePanelActive(host);
  if (isLeftTaken) keepRoomForPanel(host, root);
  for (const id of ids) offer(host, outlets[id], nodes[id === 'leftSide' && isLeftTaken ? 'rightSide' : id]);
}

/** Units that the player's panel needs on an upright screen, for its tabs and one tile, and the least that it leaves to the right side. */
const [panelRoom, leastOnRight] = [300, 160];

/** There, both sides share a row: the left one takes all that is free, and what stands on the right gets smaller when it would push the panel off the screen. */
function keepRoomForPanel(host: Host, root: SceneNode): void {
  const { rightHalf, rightRoom, rightSide, leftHalf, leftSide, sidePanel } = nodesOf(
    root,
    'rightHalf',
    'rightRoom',
    'rightSide',
    'leftHalf',
    'leftSide',
    'sidePanel',
  );
  const whole = { share: 1, units: 0 };
  for (const node of [leftHalf, leftSide]) node.layout = withWidth(node, whole);
  leftHalf.layout?.contentResized(leftHalf);
  const usual = [rightHalf.layout, rightRoom.layout];
  const within = withWidth(rightRoom, whole);
  let given = Infinity;
  host.on(host.get(IFrames), () => {
    let room = Infinity;
    if (host.get(Screen).isUpright) {
      const before = leftSide.fromScreen(sidePanel.toScreen({ x: 0, y: 0 })).x;
      room = Math.max(leastOnRight, Math.round(rightHalf.parent!.width - before - panelRoom));
      if (rightSide.width <= room) room = Infinity;
    }
    if (room === given) return;
    given = room;
    [rightHalf.layout, rightRoom.layout] = room === Infinity ? usual : [withWidth(rightHalf, { share: 0, units: room }), within];
    rightHalf.layout?.contentResized(rightHalf);
  });
}

function withWidth({ layout }: SceneNode, width: { readonly share: number; readonly units: number }): Placement {
  const { places } = layout as Placement;
  return new Placement({ ...places, upright: { ...places.upright, size: [width, places.upright.size[1]] } });
}
