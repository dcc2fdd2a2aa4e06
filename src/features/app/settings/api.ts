import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, button, counted, sceneView } from '../../../framework/view.ts';
import { request, topic } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';

export const Settings = topic('GB.Settings', {
  /** Shows the settings, and answers when they have closed. */
  open: request('OpenSettings'),
});

const SettingsButton = sceneView('FeatureToolkit/SettingsButton/sceneSettingsButton.object', { open: counted(button('settingsBtn')) });

/** For a screen that covers the top bar. */
export async function settingsButton(host: Host, into: SceneNode): Promise<void> {
  const { open } = await build(host, SettingsButton, into);
  host.on(open.tapped, () => host.ask(Settings.open));
}
