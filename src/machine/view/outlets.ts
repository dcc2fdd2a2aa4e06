import type { SceneNode } from '../../engine/nodes/node.ts';
import { offer } from '../../framework/screen/outlets.ts';
import { type Host, IFrames } from '../../runtime/host.ts';
import * as api from '../api.ts';
import { sidePanels } from '../entries.ts';
import { topMostHolder } from '../presentation.ts';
import { isSidePanelActive } from '../side-panel/api.ts';
import { nodesOf, type Played, watch } from './nodes.ts';
import { shareRow } from './side-row.ts';

const outlets = {
  topPanel: api.MachineTopSlot,
  leftSide: api.MachineLeftSlot,
  rightGuests: api.MachineRightSlot,
  sidePanel: api.MachineSidePanelOutlet,
  ownButton: api.MachineButtonSlot,
  aboveBetContainer: api.AboveBetOutlet,
  aboveBetArrowHolder: api.AboveBetArrowOutlet,
  sideBetContainer: api.SideBetOutlet,
  externalContentContainer: api.ExternalContentOutlet,
  contentContainer: api.PanelContentOutlet,
  mwpIndicationContainer: api.MwpIndicationOutlet,
  gameRoom: api.MachineGameOutlet,
  [topMostHolder]: api.MachineTopMostOutlet,
};

/** The places of the machine's screen that other features fill. Win box and big button give way to what comes. */
export function offerOutlets(host: Host, slot: Pick<Played, 'entries'>, root: SceneNode): void {
  const ids = Object.keys(outlets) as (keyof typeof outlets)[];
  const nodes = nodesOf(root, ...ids, 'rightSide', 'spinSeat', 'winLook');
  watch(host, slot.entries, sidePanels, (areShown) => (nodes.leftSide.state = nodes.rightSide.state = areShown ? 'show' : 'hide'));
  host.on(host.get(IFrames), () => {
    const state = nodes.mwpIndicationContainer.children.length ? 'withParty' : 'alone';
    if (nodes.spinSeat.state !== state) nodes.spinSeat.state = state;
    nodes.winLook.hidden = nodes.contentContainer.children.length > 0;
  });
  const isLeftTaken = isSidePanelActive(host);
  shareRow(host, root);
  for (const id of ids) offer(host, outlets[id], nodes[id === 'leftSide' && isLeftTaken ? 'rightGuests' : id]);
}
