import type { ListNode } from '../../../../engine/input/list.ts';
import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { showTip, tooltipItems, tooltipText } from '../../../../framework/toolkit/tooltip.ts';
import { bindImage } from '../../../../framework/views/dynamic-art.ts';
import { rows } from '../../../../framework/views/rows.ts';
import {
  build,
  button,
  counted,
  holder,
  label,
  optional,
  picture,
  progress,
  sceneView,
  states,
  type View,
} from '../../../../framework/views/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { commas, short, words } from '../../../../runtime/words.ts';
import { skusInBundle } from '../../../../store/bundles/api.ts';
import { faceOf, showReward } from '../../../../store/rewards/api.ts';
import { challengeDescription } from '../../../progression/challenge-rules/api.ts';
import { Dashes, RegularChallenges } from '../api.ts';
import { collectDash } from '../collect.ts';
import { cardWidths } from '../look.ts';
import { bundlesFeature, type DashesChallenge } from '../server.ts';
import { shownChallenges } from './challenges.ts';
import { type DashesMission, shownMissions } from './missions.ts';
import { type ChallengeSet, isAvailableForCollect } from './model.ts';

const cardStates = ['locked', 'active', 'failed', 'ready', 'done'] as const;
const parts = {
  number: label('numberTxt'),
  gift: picture('giftHolder', 'fit'),
  rewardsClicked: button('giftBtn'),
  box: states('box', 'closed', 'waits', 'opened'),
  rewards: holder('rewardsHolder'),
  collect: counted(button('collectRewardBtn')),
  extend: counted(button('extendBtn')),
  mission: optional(label('missionTxt')),
  barHolder: optional(holder('missionBar')),
  bar: optional(progress('missionProgress')),
  progress: optional(label('missionProgressTxt')),
  spins: optional(holder('spins')),
  spinsText: optional(label('spinsTxt')),
};
const cardOf = (name: string, layout: 'containerDashes' | 'containerDashesWide') =>
  sceneView(`Dashes/Arena/scene${name}.object`, { ...parts, card: states(layout, ...cardStates) });
/** The mission that the player works on has the wide card. */
const scenes = {
  REGULAR: [cardOf('RegularChallenge', 'containerDashes'), cardOf('RegularChallengeWide', 'containerDashesWide')],
  POWER: [cardOf('PowerChallenge', 'containerDashes'), cardOf('PowerChallengeWide', 'containerDashesWide')],
} as const;
type Card = View<typeof parts & { readonly card: ReturnType<typeof states<(typeof cardStates)[number]>> }>;

interface Row extends DashesChallenge {
  readonly isCurrent: boolean;
  readonly mission: DashesMission | undefined;
}
const RewardIcon = sceneView('Dashes/Arena/sceneCardReward.object', { icon: holder('rewardIcon'), caption: label('rewardTxt') });

const lookOf = (challenge: Row): (typeof cardStates)[number] => {
  if (isAvailableForCollect(challenge)) return 'ready';
  return ({ LOCKED: 'locked', READY_TO_START: 'active', RUNNING: 'active', FAILED: 'failed', FINISHED: 'done' } as const)[challenge.status];
};
const boxOf = { locked: 'closed', active: 'closed', failed: 'closed', ready: 'waits', done: 'opened' } as const;
/** What a season's art calls the gift of a set. */
const giftNames = { REGULAR: 'arena_gift_box', POWER: 'arena_power_gift_box' } as const;

function showProgress(host: Host, view: Card, { mission }: Row, look: keyof typeof boxOf): void {
  const { achievement, spins } = mission?.progress ?? {};
  if (view.mission)
    view.mission.text =
      (achievement && challengeDescription(host, achievement)) ?? words(host, look === 'ready' ? 'dashes_ready' : 'dashes_waits');
  if (view.barHolder) view.barHolder.visible = achievement !== undefined;
  if (view.bar) view.bar.value = (mission?.progress?.percentage ?? 0) / 100;
  if (view.progress && achievement)
    view.progress.text = `${short(Math.min(achievement.progress, achievement.target))} / ${short(achievement.target)}`;
  if (view.spins) view.spins.visible = spins !== undefined;
  if (view.spinsText && spins) view.spinsText.text = words(host, 'dashes_spinsLeft', commas(spins.left));
}

/** Others may let something begin where the gift stands. */
function tellPosition(host: Host, gift: SceneNode): void {
  const [{ x, y }, corner] = [gift.toScreen({ x: gift.width / 2, y: gift.height / 2 }), gift.toScreen({ x: 0, y: 0 })];
  const scale = (2 * (x - corner.x)) / gift.width;
  host.publish(Dashes.challengePosition, { PositionX: x, PositionY: y, ScaleX: scale, ScaleY: scale });
}

async function fillCard(view: Card, row: Row, host: Host): Promise<void> {
  const look = lookOf(row);
  view.card.state = look;
  view.box.state = boxOf[look];
  view.extend.visible = look === 'failed' && row.extendable;
  view.number.text = String(row.index + 1);
  showProgress(host, view, row, look);
  host.on(view.collect.tapped, () => tellPosition(host, view.rewardsClicked));
  const [assetId] = row.assetKeys;
  if (assetId) host.start((me) => bindImage(me, { assetId, assetName: giftNames[row.type] }, view.gift));
  const skus = await skusInBundle(host, row.bundleId, bundlesFeature);
  host.on(view.rewardsClicked.tapped, () =>
    showTip(host, view.rewardsClicked, [tooltipText(words(host, 'dashes_holds')), tooltipItems(skus.map((sku) => faceOf(sku)))]),
  );
  for (const child of view.rewards.children.slice()) child.dispose();
  for (const sku of skus.slice(0, 2)) {
    const one = await build(host, RewardIcon, view.rewards);
    one.caption.visible = row.isCurrent; // a narrow card has no room for numbers
    await showReward(host, one, sku, { isShort: true });
  }
}

const orderOf = ({ regular, power }: { regular: ChallengeSet; power: ChallengeSet }) => [...regular.challenges, ...power.challenges];

/** The missions of the day side by side, in the arena. */
export function showCards(host: Host, list: ListNode): void {
  const cards = rows(host, list, ({ type, isCurrent }: Row) => scenes[type][isCurrent ? 1 : 0], fillCard);
  const challenges = host.get(shownChallenges);
  const missions = host.get(shownMissions);
  let current = -1;
  const show = () => {
    const now = challenges.value;
    if (!now) return;
    const leading = now.regular.currentChallenge ?? now.power.currentChallenge;
    const all = orderOf(now);
    cards.show(all.map((one) => ({ ...one, isCurrent: one === leading, mission: missions.value[one.type] })));
    list.lengthOf = (line) => (all[line] === leading ? cardWidths.wide : cardWidths.regular);
    const place = leading ? all.indexOf(leading) : all.length - 1;
    if (place !== current) cards.reveal((current = place));
  };
  challenges.watch(host, show);
  host.on(missions.changed, show);
  host.on(cards.tapped, async ([button, challenge]) => {
    if (button === 'collect') return collectDash(host, challenge);
    if (button === 'extend') await host.ask(RegularChallenges.extendSpins, { progress: challenge.mission?.progress?.percentage ?? 0 });
  });
}
