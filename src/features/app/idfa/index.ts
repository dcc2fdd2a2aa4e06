import { visitSystemSettings } from '../../../framework/app/app-resume.ts';
import { attachLink, Links } from '../../../framework/app/links.ts';
import { feature } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { button, closes } from '../../../framework/views/view.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { logEvent } from '../../../runtime/server.ts';
import { Idfa, type IdfaStatus, idfaSystemPopupValue, IIdfaService } from './api.ts';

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

export default feature({ always: [answer(Idfa, { askForTracking })] });
