import { TextNode } from '../../../engine/text/text-node.ts';
import { requestClientLogs } from '../../../framework/app/client-logs.ts';
import { copyText } from '../../../framework/app/clipboard.ts';
import { attachLink, attachTermsOfServiceLink, Links, supportAddress } from '../../../framework/app/links.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { button, closes, label, states } from '../../../framework/views/view.ts';
import { isPrasClient } from '../../../net/client-types.ts';
import { IDevice } from '../../../net/device.ts';
import { IGameSession } from '../../../net/session.ts';
import { Loyalty } from '../../../offers/loyalty/api.ts';
import { withQuery } from '../../../runtime/base/uri.ts';
import { isServed } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { flag, text } from '../../../runtime/record.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { config } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { isPhone } from '../../permissions/push-notifications/api.ts';

const AboutLinks = config({
  LINKS_MIRABOND_SITE: text,
  LINKS_MIRABOND_SITE_DISPLAY: text,
  LINKS_RESPONSIBLE_GAMING: text,
  LINKS_REWARDS_TERMS: text,
  LINKS_PAYMENT_TERMS: text,
  AD_DEBUGGER_ENABLED: flag,
});

/** So many taps on the logo within so many milliseconds send the logs to the support. */
const gesture = { taps: 5, ms: 3000 };
const lineLength = 120;

function responsibleGamingAddress(host: Host): string {
  const { userId, clientType } = host.get(IGameSession);
  return withQuery(host.get(AboutLinks).LINKS_RESPONSIBLE_GAMING, `user_id=${encodeURIComponent(userId)}&client_type_id=${clientType}`);
}

function extraButtons(host: Host): { readonly caption: string; readonly address: () => string }[] {
  const { clientType, userId } = host.get(IGameSession);
  return [
    hasFlag(host, 'responsibleGamingButton') && {
      caption: 'txtBtnNamesRESPONSIBLEGAMINGText',
      address: () => responsibleGamingAddress(host),
    },
    isPrasClient(clientType) && {
      caption: 'txtBtnNamesPAYMENTTERMSText',
      address: () => host.get(AboutLinks).LINKS_PAYMENT_TERMS,
    },
    hasFlag(host, 'deleteMyAccountButton') && {
      caption: 'txtBtnNamesDELETEMYACCOUNTText',
      address: () => `${supportAddress(host, userId)}&topic=delete_account`,
    },
  ].flatMap((one) => one || []);
}

async function copyAndTell(host: Host, copied: string, linesFor: (isCopied: boolean) => readonly string[]): Promise<void> {
  const lines = linesFor(await copyText(host, copied));
  const title = words(host, 'txtGenericPopupTechnicalInformationReadyToBeSentText');
  await host.show(GenericPopup, { title, lines, buttons: [words(host, 'txtGenericPopupOkayText')] });
}

async function sendLogs(host: Host): Promise<unknown> {
  const reference = await requestClientLogs(host, 'about_popup_secret_button');
  if (!reference) return host.show(GenericErrorPopup, {});
  const heading = words(host, 'txtGenericPopupPleaseContactSupportWithThisNumberText');
  return copyAndTell(host, reference, (isCopied) =>
    [isCopied ? `${heading} (copied):` : `${heading}:`, reference.slice(0, lineLength), reference.slice(lineLength, 2 * lineLength)].filter(
      Boolean,
    ),
  );
}

export const AboutPopup = popup(
  'Popups/CommonPopups/sceneAbout@.object',
  {
    logo: button('logoBtn'),
    version: label('versionTxt'),
    versionTouch: button('versionBtn'),
    userId: label('userIdTxt'),
    userIdTouch: button('userIdBtn'),
    site: label('siteTxt'),
    url: button('siteBtn'),
    privacyPolicy: button('privacyBtn'),
    termsOfService: button('termsBtn'),
    rewardsTerms: button('rewardsTermsBtn'),
    rewardsName: label('rewardsTermsTxt'),
    adDebugger: button('adDebuggerBtn'),
    extras: states('extraButtons', 'Default', 'OneExtraBtn', 'TwoExtraBtn', 'ThreeExtraBtn'),
    extra0: button('extraBtn0'),
    extra1: button('extraBtn1'),
    extra2: button('extraBtn2'),
    close: closes('closeBtn', 'CLOSE'),
  },
  (view, _: void, host) => {
    const [links, { userId, clientType }, { version, updates }] = [host.get(AboutLinks), host.get(IGameSession), host.get(IDevice)];
    view.version.text = words(host, 'about_version', version);
    view.userId.text = words(host, 'about_user', userId);
    view.site.text = links.LINKS_MIRABOND_SITE_DISPLAY;
    const isRebranded = hasFlag(host, segments.PXS_REBRANDING);
    const programme = !isServed(host, Loyalty.openPage) ? 'plain' : isRebranded ? 'rebranded' : 'partner';
    view.rewardsName.text = words(host, `about_rewards_${programme}`);
    view.adDebugger.visible = links.AD_DEBUGGER_ENABLED && isPhone(host);

    const extras = extraButtons(host);
    view.extras.state = (['Default', 'OneExtraBtn', 'TwoExtraBtn', 'ThreeExtraBtn'] as const)[extras.length]!;
    extras.forEach(({ caption, address }, i) => {
      const extra = [view.extra0, view.extra1, view.extra2][i]!;
      for (const name of extra.all(TextNode)) name.text = words(host, caption);
      attachLink(host, extra.tapped, address);
    });

    attachLink(host, view.url.tapped, () => links.LINKS_MIRABOND_SITE);
    attachLink(host, view.privacyPolicy.tapped, () => host.get(Links).LINKS_PRIVACY_POLICY);
    attachLink(host, view.rewardsTerms.tapped, () => links.LINKS_REWARDS_TERMS);
    attachTermsOfServiceLink(host, view.termsOfService.tapped);
    host.on(view.adDebugger.tapped, () => window.appLovinPlugin?.showMediationDebugger());
    host.on(view.versionTouch.tapped, () =>
      showTip(host, view.versionTouch, `${version} · ${updates?.appVersion ?? 'web'} · ${clientType}`),
    );
    host.on(view.userIdTouch.tapped, () =>
      copyAndTell(host, userId, (isCopied) => [
        isCopied ? words(host, 'txtGenericPopup_Your_user_id_has_been_copied', userId) : words(host, 'about_user', userId),
      ]),
    );
    let taps: number[] = [];
    host.on(view.logo.tapped, () => {
      taps = [...taps.filter((time) => clock.now() - time < gesture.ms), clock.now()];
      if (taps.length < gesture.taps) return undefined;
      taps = [];
      return sendLogs(host);
    });
  },
);
