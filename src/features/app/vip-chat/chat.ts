import { IObservableViewContext } from '../../../framework/feature.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { back } from '../../../framework/view.ts';
import { sendMessage } from '../../../net/facebook/variables.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable, stateSwitch } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { type OpenParameters, VipChat } from './api.ts';
import { chatFor, type ChatPage, log, tellFailure, textOf } from './page.ts';

type Stage = 'closed' | 'loading' | 'shown' | 'aside';

/** The chat of this session. There is one at a time. */
export const chat = perSession(() => ({
  /** Of the last request to open it. */
  parameters: undefined as OpenParameters | undefined,
  page: undefined as ChatPage | undefined,
  stage: new Observable<Stage>('closed'),
}));

export function setVisibility(host: Host, isVisible: boolean): void {
  const { parameters, page, stage } = host.get(chat);
  if (!parameters) return log.warn('VipChat has no open parameters.');
  if (!page) return;
  page.setVisibility(isVisible);
  stage.value = isVisible ? 'shown' : 'aside';
}

/** No popup opens beneath the chat, and the back button puts it aside instead of leaving the machine below. */
async function holdPlace(host: Host): Promise<void> {
  host.on(back, () => host.publish(VipChat.hide));
  const place = host.get(IObservableViewContext).viewContext;
  if (place?.isAlive) host.own(await host.wait(place.lock(host), (late) => late.dispose()));
}

async function showErrorPopup(host: Host, message: string): Promise<void> {
  sendMessage(`Vipchat: VipChatRootController::showErrorPopup ${message}`);
  await host.show(GenericPopup, {
    title: words(host, 'popups_FeatureMaintenance_title'),
    lines: [words(host, 'popups_FeatureMaintenance_line1'), words(host, 'popups_FeatureMaintenance_line2')],
    buttons: [words(host, 'popups_btnName_Ok')],
  });
}

/** Ends when the player is back in the game. One that is open already comes back into sight. */
export async function openChat(host: Host, parameters: OpenParameters): Promise<void> {
  log.info('VipChat is started successfully!');
  const own = host.get(chat);
  own.parameters = parameters;
  if (own.stage.value !== 'closed') return setVisibility(host, true);
  own.stage.value = 'loading';
  try {
    await host.run(async (me) => {
      me.own(() => {
        own.page = undefined;
        own.stage.value = 'closed';
      });
      stateSwitch(me, own.stage, (one, stage) => stage === 'shown' && holdPlace(one));
      await chatFor(parameters)(me, parameters.session, (page) => {
        own.page = page;
        setVisibility(me, true);
      });
    });
  } catch (error) {
    if (host.ended) throw error;
    tellFailure(host, textOf(error));
    await showErrorPopup(host, textOf(error));
  }
}
