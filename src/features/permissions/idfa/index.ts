import { visitSystemSettings } from '../../../framework/app/app-resume.ts';
import { attachLink, Links } from '../../../framework/app/links.ts';
import { feature } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { button, closes } from '../../../framework/views/view.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import { days } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { num } from '../../../runtime/record.ts';
import { logEvent } from '../../../runtime/server.ts';
import { savedOnDevice } from '../../../runtime/settings.ts';
import { Idfa, IdfaSettings, type IdfaStatus, idfaSystemPopupValue, IIdfaService } from './api.ts';

const log = logger('IdfaPopupCommand', Category.FEATURE);

export const IdfaInstructionsPopup = popup(
  'Idfa/sceneIdfaInstructions@.object',
  { privacy: button('privacyBtn'), settings: closes('settingsBtn', 'SETTINGS'), close: closes('closeBtn', 'CLOSE') },
  (view, _: void, host) => void attachLink(host, view.privacy.tapped, () => host.get(Links).LINKS_PRIVACY_POLICY),
);

async function askForTracking(host: Host): Promise<IdfaStatus> {
  const service = host.get(IIdfaService);
  const status = await host.wait(service.getStatus());
  if (status === 'NOT_DETERMINED' && (await service.getIdfaRequestEnabled()) && (await service.getIdfaDialogAvailable()))
    return service.showIdfaRequestDialog();
  if (status !== 'DENIED' || idfaSystemPopupValue().isDeclined) return status; // they have only just said no

  log.info('Show custom idfa instructions popup');
  logEvent(host, 'IDFA_INSTRUCTIONS_POPUP_SHOWN', { funnel: 'idfa', start_time: clock.now() });
  if ((await host.show(IdfaInstructionsPopup)) !== 'SETTINGS') return status;
  await visitSystemSettings(host, () =>
    document.dispatchEvent(new CustomEvent('openNativeSettings', { detail: { setting: 'application_details' } })),
  );
  return service.getStatus();
}

const week = days(7);
const Reminder = savedOnDevice({ IdfaInstructionsAt: num });

/** Who has refused in an earlier session hears now and then how to allow it. Without it, a limited Facebook login knows no friends: those players hear of it at once. */
async function remind(host: Host): Promise<void> {
  const reminder = host.get(Reminder);
  if ((await host.wait(host.get(IIdfaService).getStatus())) !== 'DENIED' || idfaSystemPopupValue().isDeclined) return;
  if (!reminder.IdfaInstructionsAt && !host.get(IdfaSettings).LoginedViaLimitedFlow) reminder.IdfaInstructionsAt = clock.now();
  if (clock.now() - reminder.IdfaInstructionsAt < week) return;
  await interrupt(host, { rank: 'offer' }, async (me) => {
    reminder.IdfaInstructionsAt = clock.now();
    await askForTracking(me);
  });
}

export default feature({ always: [answer(Idfa, { askForTracking })], lobby: [remind] });
