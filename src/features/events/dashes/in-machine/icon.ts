import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { holdInterruptions } from '../../../../framework/screen/interrupt.ts';
import { tooltip } from '../../../../framework/toolkit/tooltip.ts';
import { holds } from '../../../../framework/views/nodes.ts';
import { build, button, counted, label, sceneView, states, type ViewOf } from '../../../../framework/views/view.ts';
import { noticeTurn } from '../../../../framework/widgets/notices.ts';
import { at, clock } from '../../../../runtime/clock.ts';
import { hours } from '../../../../runtime/durations.ts';
import { type Host, perSession } from '../../../../runtime/host.ts';
import { mapped, reaches, stateSwitch } from '../../../../runtime/observable.ts';
import { num, or } from '../../../../runtime/record.ts';
import { config, saved } from '../../../../runtime/settings.ts';
import { play } from '../../../../runtime/steps.ts';
import { Gate, inTurn } from '../../../../runtime/turns.ts';
import { words } from '../../../../runtime/words.ts';
import { challengeDescription } from '../../../progression/challenge-rules/api.ts';
import {
  collectSync,
  Dashes,
  DashesMachineIcon,
  type DashesMissionType,
  type DashesTooltip,
  machineIconSync,
  regularChallengesSync,
  superChallengesSync,
} from '../api.ts';
import { openArena } from '../arena.ts';
import { shownChallenges } from '../challenges/challenges.ts';
import { type DashesMission, type MissionProgress, shownMissions } from '../challenges/missions.ts';
import { isAvailableForCollect } from '../challenges/model.ts';
import { log } from '../log.ts';
import { offerSpinsOnce } from './notices.ts';
import { Rotation } from './rotation.ts';
import { dailyMission } from './widgets.ts';

const Icon = sceneView('Dashes/MachineIcon/sceneDailyChallengesIndication@.object', {
  icon: states('dashesIcon', 'Daily', 'Super', 'ToDaily', 'ToSuper'),
  daily: counted(button('dailyIconBtn')),
  super: counted(button('superIconBtn')),
  look: states('missionState', 'Static', 'Active', 'Completed'),
  texts: states('texts', 'spinTxt', 'spinLimitTxt', 'claimTxt'),
  percent: label('spinTxt'),
  spins: label('spinLimitTxt'),
});
const MissionTip = sceneView('Dashes/MachineIcon/sceneMissionTooltip.object', {
  tap: button('tooltip_daily_dash'),
  look: states('missionLook', 'regular', 'power', 'super'),
  description: label('missionDescriptionTxt'),
});
const MarketTip = sceneView('Dashes/MachineIcon/sceneMarketTooltip.object', {
  tap: button('touch_tooltip'),
  shop: counted(button('btn_goShop')),
});

const Settings = config({ DASHES_MACHINE_ICON_ROTATION_MS: or(num, 10_000) });
const Seen = saved({ DashesLastExpirationTicks: num });
const MAX_PERCENTAGE = 100;
const DELAY_BEFORE_SHOW_MS = 800;
const TOOLTIP_MS = 6000;
/** From then on a mission urges the player on. */
const HURRY_UP_MS = hours(1);

interface IconTexts {
  readonly look: 'Static' | 'Active' | 'Completed';
  readonly node: 'spinTxt' | 'spinLimitTxt' | 'claimTxt';
  readonly text: string;
}
/** A mission with a limit tells the spins that are left, any other how far it is. */
export function iconTexts(progress: MissionProgress | undefined, isReady: boolean): IconTexts {
  const { spins, percentage = 0 } = progress ?? {};
  if (isReady || (!spins && percentage >= MAX_PERCENTAGE)) return { look: 'Completed', node: 'claimTxt', text: '' };
  if (spins) return { look: spins.left < spins.limit ? 'Active' : 'Static', node: 'spinLimitTxt', text: String(spins.left) };
  return { look: percentage > 0 ? 'Active' : 'Static', node: 'spinTxt', text: `${percentage}%` };
}

function showMission(view: ViewOf<typeof Icon>, mission: DashesMission | undefined): void {
  const { look, node, text } = iconTexts(mission?.progress, mission !== undefined && isAvailableForCollect(mission.challenge));
  view.look.state = look;
  view.texts.state = node;
  if (node === 'spinTxt') view.percent.text = text;
  if (node === 'spinLimitTxt') view.spins.text = text;
}

const noticeTexts = { HURRY_UP: 'dashes_hurryUp', ONE_MISSION_LEFT: 'dashes_oneLeft' } as const;
const tipLooks = { REGULAR: 'regular', POWER: 'power', SUPER: 'super' } as const satisfies Record<DashesMissionType, string>;

/** Tooltips over the icon come one after the other, and wait for celebrations and until icon and missions are up to date. */
function tooltips(host: Host, anchor: SceneNode, rotation: Rotation): (wanted: DashesTooltip) => Promise<unknown> {
  const settled = [collectSync, machineIconSync, regularChallengesSync, superChallengesSync].map((sync) => sync(host));
  const open = new Gate(true);
  host.on(Dashes.lockTooltips, () => void (open.isOpen = false));
  host.on(Dashes.unlockTooltips, () => void (open.isOpen = true));
  return inTurn(host, async (me, wanted: DashesTooltip) => {
    await open.wait(me);
    for (const each of settled) await each(me);
    if (wanted.until?.ended) return;
    if (wanted.until) me.own(wanted.until.own(() => me.end()));
    if (wanted.type !== 'MISSION_HOVER') await noticeTurn(me, { type: `Dashes${wanted.type}`, isUrgent: false });
    holdInterruptions(me);
    rotation.pause();
    me.own(() => rotation.resume());
    if (wanted.type === 'DASH_MARKET') {
      const fill = (view: ViewOf<typeof MarketTip>, one: Host) => {
        for (const { tapped } of [view.tap, view.shop]) one.on(tapped, () => host.start((place) => openArena(place, 'MARKET')));
      };
      return tooltip(me, anchor, MarketTip, fill, TOOLTIP_MS);
    }
    const text = 'missionDescription' in wanted ? wanted.missionDescription : words(me, noticeTexts[wanted.type]);
    const fill = (view: ViewOf<typeof MissionTip>, one: Host) => {
      view.look.state = tipLooks['missionType' in wanted ? wanted.missionType : 'REGULAR'];
      view.description.text = text;
      one.on(view.tap.tapped, () => host.start((place) => openArena(place)));
    };
    return tooltip(me, anchor, MissionTip, fill, TOOLTIP_MS);
  });
}

/** The missions of which the icon has told in this session. */
const toldMissions = perSession(() => new Set<string>());

const describe = (host: Host, { type, progress }: DashesMission): string =>
  (progress && challengeDescription(host, progress.achievement)) ?? words(host, type === 'SUPER' ? 'dashes_superRuns' : 'dashes_today');

/** Each answer brings the same end of the day at another millisecond. */
const isSameEnd = (a: number, b: number) => Math.abs(a - b) < 60_000;

/** In the last hour of a day, once, while one of its missions runs. */
function hurryUp(host: Host, tell: (wanted: DashesTooltip) => Promise<unknown>): void {
  const seen = host.get(Seen);
  let known = 0;
  const ends = mapped(host.get(shownChallenges), (now) => {
    const end = now?.endsAt ?? 0;
    return (known = isSameEnd(end, known) ? known : end);
  });
  stateSwitch(host, ends, async (me, end) => {
    if (end <= clock.now() || isSameEnd(seen.DashesLastExpirationTicks, end)) return;
    await me.next(at(end - HURRY_UP_MS));
    await me.delay(DELAY_BEFORE_SHOW_MS);
    await reaches(me, me.get(shownMissions), ({ REGULAR }) => REGULAR !== undefined);
    seen.DashesLastExpirationTicks = end;
    await tell({ type: 'HURRY_UP', expiration: end });
  });
}

/** With a mouse the mission can be read as often as the player likes. */
function tellOnHover(
  host: Host,
  icon: SceneNode,
  mission: () => DashesMission | undefined,
  tell: (wanted: DashesTooltip) => unknown,
): void {
  const { touches } = icon.game;
  let until: Host | undefined;
  host.on(touches.hovered, () => {
    const isOver = holds(icon, touches.mouse);
    if (isOver === (until !== undefined)) return;
    until?.end();
    until = isOver ? host.child() : undefined;
    const now = mission();
    if (until && now) void tell({ type: 'MISSION_HOVER', missionDescription: describe(host, now), missionType: now.type, until });
  });
}

/** Beside the reels of machines without the side panel: the mission of the day and the super dash take turns. */
export async function machineIcon(host: Host, into: SceneNode): Promise<void> {
  const view = await build(host, Icon, into);
  const missions = host.get(shownMissions);
  let shown: 'DAILY' | 'SUPER' = 'DAILY';
  const missionOf = () => (shown === 'SUPER' ? missions.value.SUPER : dailyMission(missions.value));
  const rotation = new Rotation(host, host.get(Settings).DASHES_MACHINE_ICON_ROTATION_MS, async (me) => {
    shown = shown === 'DAILY' ? 'SUPER' : 'DAILY';
    showMission(view, missionOf());
    me.publish(DashesMachineIcon.updateStarted);
    await me.animate(play(view.icon, shown === 'SUPER' ? 'ToSuper' : 'ToDaily'));
    me.publish(DashesMachineIcon.updateFinished);
    introduceMission();
  });
  const showOnly = (type: typeof shown) => {
    rotation.stop();
    shown = type;
    view.icon.state = type === 'SUPER' ? 'Super' : 'Daily';
  };
  const tell = tooltips(host, view.icon, rotation);
  for (const { tapped } of [view.daily, view.super]) host.on(tapped, () => openArena(host, shown === 'SUPER' ? 'SHARP_DASHER' : 'NONE'));

  const told = host.get(toldMissions);
  /** The icon tells of each mission once, when it first shows it. */
  function introduceMission(): void {
    const mission = missionOf();
    const name = mission && (mission.challenge.achievementId || String(mission.challenge.id));
    if (!mission?.progress || !name || told.has(name)) return;
    const isFirst = told.size === 0;
    told.add(name);
    const missionDescription = describe(host, mission);
    log.info(`SubscribeOnCurrentProvider for mission ${mission.type}`);
    host.start(() =>
      tell(mission.isLast && !isFirst ? { type: 'ONE_MISSION_LEFT' } : { type: 'MISSION', missionDescription, missionType: mission.type }),
    );
  }
  missions.watch(host, (now) => {
    const [daily, superDash] = [dailyMission(now), now.SUPER];
    into.visible = daily !== undefined || superDash !== undefined;
    if (!daily && superDash) showOnly('SUPER');
    else if (superDash?.progress?.spins) rotation.start();
    else showOnly('DAILY');
    showMission(view, missionOf());
    introduceMission();
  });
  host.on(Dashes.dashMarket, () => void host.start(() => tell({ type: 'DASH_MARKET' })));
  offerSpinsOnce(host, rotation, (type) => {
    const wanted = type === 'SUPER' ? 'SUPER' : 'DAILY';
    if (wanted === shown) return;
    shown = wanted;
    view.icon.state = wanted === 'SUPER' ? 'Super' : 'Daily';
    showMission(view, missionOf());
    rotation.restart();
  });
  hurryUp(host, tell);
  tellOnHover(host, view.icon, missionOf, (wanted) => host.start(() => tell(wanted)));
}
