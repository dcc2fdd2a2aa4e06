import { Game } from '../../../engine/game/game.ts';
import { isInside, Touches } from '../../../engine/input/touch.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { placeOf } from '../../../framework/screen/place.ts';
import { keepBeside } from '../../../framework/toolkit/tip-position.ts';
import { button, holder, label, sceneView, sprite, states, type ViewOf } from '../../../framework/views/view.ts';
import { ITextCommunicator } from '../../../runtime/device-services.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Signal } from '../../../runtime/signal.ts';
import { words } from '../../../runtime/words.ts';

export interface SettingsRow {
  readonly id: string;
  readonly layout: 'DefaultCheckbox' | 'TailoredAds' | 'RemoveGamesBtn' | 'Widget' | 'InviteFriendBtn';
  /** A white mark. */
  readonly icon: string;
  /** Keys of texts. */
  readonly title: string;
  readonly caption?: string;
  readonly tooltip?: string;
  /** Below the title, as the player reads it. */
  readonly note?: string;
  readonly isOn?: boolean;
  readonly canBeSwitched?: boolean;
  /** The player has tapped its switch or its button. */
  readonly change?: (host: Host) => unknown;
}

/** Something has changed that the rows show. */
export const settingsChanged = perSession(() => new Signal());

export const SettingsListItem = sceneView('Popups/CommonPopups/sceneContainerTextFieldItem.object', {
  layout: states('typesOfButtons', 'DefaultCheckbox', 'TailoredAds', 'RemoveGamesBtn', 'Widget', 'InviteFriendBtn'),
  icon: sprite('settingIcon'),
  title: label('settingFieldTxt'),
  adsTitle: label('settingFieldAdsTxt'),
  note: label('settingNoteTxt'),
  checkBox: button('CheckBoxDefault'),
  position: states('checkBoxStates', 'off', 'on'),
  adsInfo: button('tailoredAdsInfo'),
  adsTooltip: holder('TailoredAdsTooltip'),
  adsExplanation: label('tailoredAdsTxt'),
  info: button('RemoveGamesInfoBtn'),
  caption: label('BtnName'),
  add: button('addBtn'),
  email: button('InviteEmailBtn'),
  sms: button('InviteTextBtn'),
  whatsApp: button('InviteWhatsappBtn'),
});

function enable(node: SceneNode, isEnabled: boolean): void {
  node.enabled = isEnabled;
  node.alpha = isEnabled ? 1 : 0.45;
}

/** Until a touch elsewhere. The row's own tip stands over the list meanwhile, whose edges would cut it off. */
const explainAds = (host: Host, { adsInfo, adsTooltip }: ViewOf<typeof SettingsListItem>) =>
  host.run(async (me) => {
    me.own(() => {
      adsTooltip.visible = false;
      adsInfo.add(adsTooltip);
    });
    placeOf(me)?.view.add(adsTooltip);
    adsTooltip.visible = true;
    keepBeside(me, adsTooltip, adsInfo);
    const { began } = me.get(Touches);
    for (let touch = await me.next(began); isInside(adsInfo, touch) || isInside(adsTooltip, touch);) touch = await me.next(began);
  });

export function showRow(view: ViewOf<typeof SettingsListItem>, row: SettingsRow, host: Host): void {
  const { tooltip: explanation, note = '' } = row;
  view.layout.state = row.layout;
  view.icon.shown = host.get(Game).content.picture(`ui/icon-${row.icon}`);
  view.title.text = view.adsTitle.text = words(host, row.title);
  view.note.text = note;
  view.note.visible = note !== '';
  view.caption.text = words(host, row.caption ?? 'txt_INFO');
  view.position.state = row.isOn ? 'on' : 'off';
  enable(view.checkBox, row.canBeSwitched ?? true);
  view.adsExplanation.text = explanation ? words(host, explanation) : '';
  host.on(view.adsInfo.tapped, () => explainAds(host, view));
  if (row.layout !== 'InviteFriendBtn') return;
  const texts = host.get(ITextCommunicator);
  enable(view.email, texts.canSendEmail());
  enable(view.sms, texts.canSendSms());
  view.whatsApp.visible = texts.canSendWhatsApp();
}
