/** The first page of the profile: rows about the player, with ways to other features. */

import type { ListNode } from '../../../engine/input/list.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { hasFlag } from '../../../framework/feature.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { rows } from '../../../framework/views/rows.ts';
import { build, button, counted, holder, label, sceneView, states } from '../../../framework/views/view.ts';
import { IDevice } from '../../../net/device.ts';
import { Loyalty } from '../../../offers/loyalty/api.ts';
import type { Host } from '../../../runtime/host.ts';
import { flag, or } from '../../../runtime/record.ts';
import { logEvent } from '../../../runtime/server.ts';
import { config } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { StoreBenefitInfo } from '../../../store/shop/api.ts';
import { Account, connectablePlatforms } from '../../account/account/api.ts';
import { Clans } from '../../clans/clans/api.ts';
import { contactSupport } from '../../support/support-portal/api.ts';
import { openBenefitsPage } from './benefits.ts';
import { bringBackFriendStatus } from './bring-back-friend.ts';
import { playerDetails } from './details-row.ts';
import type { PlayerProfileNavigation } from './navigation.ts';
import type { HomeScrollModelType, PlayerProfileModel } from './server.ts';
import { stashPanel } from './stash-panel.ts';
import { profileModel, updateModel } from './state.ts';

const Settings = config({ CUSTOMER_SUPPORT_ENABLED: or(flag, true) });

/** From where clans and logins are told that the player comes. */
const activationSource = 'PlayerProfile';

interface ButtonEvent {
  readonly actionType:
    | 'CONNECT_TO_FACEBOOK'
    | 'SHOW_INNER_CIRCLE_BENEFITS'
    | 'CONTACT_SUPPORT'
    | 'SHOW_PXS'
    | 'SHOW_CLAN_ACTION'
    | 'SHOW_RANK_DETAILS';
  readonly enabled: boolean;
}

/** Off phones the network's window belongs to the page around the game, and may take as long as it likes. */
async function loginToFacebook(host: Host): Promise<void> {
  const login = (me: Host) => me.ask(Account.connect, { platform: 'FACEBOOK', source: activationSource });
  if (host.get(IDevice).edition === 'mobile') await covered(host, login, { longest: Infinity });
  else host.start(login);
}

/** The clan may be another one afterwards. */
async function showClanAction(host: Host): Promise<void> {
  await host.ask(host.get(profileModel).value.isUserInClan ? Clans.openArena : Clans.search, { activationSource });
  await updateModel(host);
}

const actions: Readonly<Record<ButtonEvent['actionType'], (host: Host) => unknown>> = {
  CONNECT_TO_FACEBOOK(host) {
    logEvent(host, 'PLAYER_PROFILE_LOGIN_TO_FACEBOOK_CLICKED', {});
    return loginToFacebook(host);
  },
  SHOW_INNER_CIRCLE_BENEFITS: openBenefitsPage,
  CONTACT_SUPPORT(host) {
    logEvent(host, 'PLAYER_PROFILE_CONTACT_SUPPORT_CLICKED', {});
    return contactSupport(host);
  },
  SHOW_PXS: (host) => host.ask(Loyalty.openPage, { source: activationSource }),
  SHOW_CLAN_ACTION: showClanAction,
  SHOW_RANK_DETAILS: (host) => host.ask(StoreBenefitInfo.RANK),
};
const executeFeatureButtonAction = (host: Host, { actionType }: ButtonEvent): unknown => actions[actionType](host);

/** What the rows share while the profile is open. */
export interface HomeVisit {
  readonly navigation: PlayerProfileNavigation;
  /** What it starts goes on when the row is filled anew. */
  readonly act: (event: ButtonEvent) => unknown;
}

const ActionRow = sceneView('PlayersProfile/HomePage/sceneAction.object', {
  look: states('actionLook', 'CONNECT', 'INNER_CIRCLE', 'SUPPORT'),
  title: label('actionTitleTxt'),
  text: label('actionTxt'),
  go: counted(button('actionBtn')),
  goName: label('actionBtnTxt'),
});

const actionRow =
  (kind: 'CONNECT' | 'INNER_CIRCLE' | 'SUPPORT', actionType: ButtonEvent['actionType']) =>
  async (host: Host, into: SceneNode, _: PlayerProfileModel, { act }: HomeVisit): Promise<void> => {
    const view = await build(host, ActionRow, into);
    view.look.state = kind;
    view.title.text = words(host, `profile_row_${kind}_title`);
    view.text.text = words(host, `profile_row_${kind}_text`);
    view.goName.text = words(host, `profile_row_${kind}_button`);
    host.on(view.go.tapped, () => act({ actionType, enabled: true }));
  };

interface HomeRow {
  readonly height: 'Tall' | 'Low';
  readonly fill: (host: Host, into: SceneNode, model: PlayerProfileModel, visit: HomeVisit) => Promise<unknown>;
  readonly isThere?: (host: Host) => boolean;
}
const homeRows: Readonly<Partial<Record<HomeScrollModelType, HomeRow>>> = {
  PLAYER_DETAILS: { height: 'Tall', fill: playerDetails },
  STASH: { height: 'Tall', fill: stashPanel },
  CONNECT: {
    height: 'Low',
    fill: actionRow('CONNECT', 'CONNECT_TO_FACEBOOK'),
    isThere: (host) => connectablePlatforms(host).includes('FACEBOOK'),
  },
  INNER_CIRCLE: {
    height: 'Low',
    fill: actionRow('INNER_CIRCLE', 'SHOW_INNER_CIRCLE_BENEFITS'),
    isThere: (host) => hasFlag(host, 'innerCircle'),
  },
  SUPPORT: { height: 'Low', fill: actionRow('SUPPORT', 'CONTACT_SUPPORT'), isThere: (host) => host.get(Settings).CUSTOMER_SUPPORT_ENABLED },
};
/** Kinds that the home page leaves out. */
const ignored = new Set<HomeScrollModelType>(['UNKNOWN', 'BRING_BACK_FRIEND']);

const HomeItem = {
  Tall: sceneView('PlayersProfile/HomePage/sceneTallItem.object', { item: holder('homeItem') }),
  Low: sceneView('PlayersProfile/HomePage/sceneLowItem.object', { item: holder('homeItem') }),
};

/** What the page shows of a model, from above. */
const scrollModels = (host: Host, model: PlayerProfileModel) =>
  model.home
    .map((type) => ({ id: type, model, ...(type === 'BRING_BACK_FRIEND' && { status: bringBackFriendStatus(model.bringBackFriend) }) }))
    .filter(({ id }) => !ignored.has(id) && homeRows[id] && (homeRows[id].isThere?.(host) ?? true));

/** Follows every new model for as long as the profile is open. */
export function homePage(host: Host, scroll: ListNode, navigation: PlayerProfileNavigation): void {
  const visit: HomeVisit = { navigation, act: (event) => executeFeatureButtonAction(host, event) };
  const shown = rows(
    host,
    scroll,
    ({ id }: ReturnType<typeof scrollModels>[number]) => HomeItem[homeRows[id]!.height],
    (row, { id, model }, me) => homeRows[id]!.fill(me, row.item, model, visit),
  );
  host.get(profileModel).watch(host, (model) => shown.show(scrollModels(host, model)));
}
