import { Game } from '../engine/game/game.ts';
import { LoadingEvents } from '../framework/app/loading-events.ts';
import { GenericPopup } from '../framework/popups/generic.ts';
import { Screen } from '../framework/screen/screen.ts';
import { lobbyGate, type StartStep } from '../framework/start-up.ts';
import type { Host } from '../runtime/host.ts';
import { flag } from '../runtime/record.ts';
import { config, savedOnDevice } from '../runtime/settings.ts';
import { words } from '../runtime/words.ts';

const Config = config({ DOWNLOAD_SIZE_SHOW: flag, DOWNLOAD_SIZE_CAN_CANCEL: flag });
const Notes = savedOnDevice({ HasToldDownloadSize: flag });

/** Some stores want the player to know, at the first start, how much the game downloads, and to have a way out. */
export const downloadSizePermission = (packages: readonly string[]): StartStep => ({
  critical: false,
  async run(session) {
    const [{ DOWNLOAD_SIZE_SHOW, DOWNLOAD_SIZE_CAN_CANCEL: isAbleToCancel }, notes] = [session.get(Config), session.get(Notes)];
    if (!DOWNLOAD_SIZE_SHOW || notes.HasToldDownloadSize) return;
    const remainingSizeMb = (await session.wait(session.get(Game).content.getAssetsSize(...packages))) / 2 ** 20;
    const events = session.get(LoadingEvents);
    events.showDownloadSize.emit(remainingSizeMb);
    notes.HasToldDownloadSize = true;
    if (!isAbleToCancel) return;
    events.showDownloadCancel.emit();
    session.on(events.cancelAssetsDownloading, () => stopBeforeLobby(session));
  },
});

/** A game cannot close itself. It goes no further, where more would be downloaded, until the player says so. */
async function stopBeforeLobby(session: Host): Promise<void> {
  const say = (key: string) => words(session, `download_stopped_${key}`);
  const gate = session.get(lobbyGate);
  if (!gate.isOpen) return;
  gate.isOpen = false;
  const question = { title: say('title'), lines: [say('body')], buttons: [say('button')], picture: 'ui/cloud', close: false } as const;
  await session
    .at(session.get(Screen).errors)
    .show(GenericPopup, question)
    .finally(() => (gate.isOpen = true));
}
