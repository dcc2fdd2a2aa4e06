import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { flag } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';
import { build, button, sceneView } from '../views/view.ts';
import { showTip } from './tooltip.ts';

const Troubleshooting = config({ TROUBLESHOOT_INFO: flag });
const InfoButton = sceneView('FeatureToolkit/Troubleshoot/sceneInfoButton.object', { open: button('troubleshootBtn') });

/** Where support has switched it on: a small button that tells what the server has said of a thing. It goes with the host. */
export async function showTroubleshootInfoButton(host: Host, into: SceneNode, content: string): Promise<void> {
  if (!host.get(Troubleshooting).TROUBLESHOOT_INFO) return;
  const { open } = await build(host, InfoButton, into);
  host.on(open.tapped, () => showTip(host, open, content));
}
