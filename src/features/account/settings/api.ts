import type { SceneNode } from '../../../engine/nodes/node.ts';
import { build, button, counted, sceneView } from '../../../framework/views/view.ts';
import { request, topic } from '../../../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';
import type { SettingsRow } from './row.ts';

export type { SettingsRow };

export const Settings = topic('GB.Settings', {
  /** Shows the settings, and answers when they have closed. */
  open: request('OpenSettings'),
});

type MakeRow = (host: Host) => SettingsRow;
export const addedRows = perSession(() => new OwnedList<MakeRow>());

/** A feature's own line among the settings, made anew whenever they are shown: `always: [settingsRow(soundRow)]`. */
export const settingsRow =
  (make: MakeRow): Flow =>
  (host) =>
    host.get(addedRows).add(host, make);

const SettingsButton = sceneView('FeatureToolkit/SettingsButton/sceneSettingsButton.object', { open: counted(button('settingsBtn')) });

/** For a screen that covers the top bar. */
export async function settingsButton(host: Host, into: SceneNode): Promise<void> {
  const { open } = await build(host, SettingsButton, into);
  host.on(open.tapped, () => host.ask(Settings.open));
}
