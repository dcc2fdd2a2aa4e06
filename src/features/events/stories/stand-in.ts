/** The server's side: a story that goes on after some wins, by the way that the player has chosen. */

import { SkuId } from '../../../runtime/server/kinds.ts';
import { paymentPageTypes } from '../../../runtime/server/kinds.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { canStillPlay, isOn, timingOf } from '../../../stand-in/flags.ts';
import { grant, grants, type Item, item } from '../../../stand-in/inventory.ts';
import { operators, picture, text } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { seasonAt } from '../../../stand-in/time.ts';
import { artNames } from './model.ts';
import { cast, endings, script, winsToNext } from './script.stand-in.ts';
import { ChoiceUnlocked, StoriesServer, StoryMoved } from './server.ts';

export const storyMachine = 604;
const flag = 'stories';

/** `at`: the step that is told next. `toGo`: wins until then. `unlocked`: a way that has been bought. */
export const readerOf = keeps('stories', () => ({ at: 'platform', chapter: 0, wins: 0, toGo: 0, flames: 0, unlocked: '' }));
const isReading = (player: Player, machine: number) => machine === storyMachine && isOn(player, flag);
const isWaiting = ({ at, wins, toGo }: ReturnType<typeof readerOf>) => at in script && wins >= toGo;

const file = (name: string) => `GlimStories/${name}`;
const storyAsset = 'stories_letter';
const choiceAsset = (step: string, to: string) => `${storyAsset}_${step}_${to}`;
const scenes = Object.entries(script);
operators({
  assets: {
    [storyAsset]: [
      ...cast.flatMap((who) => [picture(artNames.portrait(who), file(who)), text(artNames.name(who), `stories_name_${who}`)]),
      ...scenes.flatMap(([at, { lines, choices }]) => [
        ...lines.map((_, i) => text(artNames.line(at, i), `stories_${at}_${i}`)),
        ...(choices.length > 1 ? [text(artNames.question(at), `stories_${at}_question`)] : []),
      ]),
    ],
    ...Object.fromEntries(
      scenes.flatMap(([at, { choices }]) =>
        choices.map(
          ({ to, picture: name }) =>
            [
              choiceAsset(at, to),
              [picture(artNames.choicePicture, file(name)), text(artNames.choiceText, `stories_${at}_to_${to}`)],
            ] as const,
        ),
      ),
    ),
  },
});

function stepOf({ at, chapter, unlocked }: ReturnType<typeof readerOf>) {
  const { place, lines, choices } = script[at]!;
  return {
    stepId: at,
    chapterIndex: chapter,
    runId: 'letter',
    autoSwitchTimeSec: 0,
    autoCloseTimeSec: 0,
    isCanBeSkipped: true,
    bgSoundUrl: file('music'),
    characters: Object.fromEntries(cast.map((who) => [who, { customizations: [], namePlateImageUrl: '' }])),
    lines: lines.map(([characterId, animation]) => ({
      characterId,
      animation,
      speechSoundUrl: '',
      emotionSoundUrl: file(characterId),
      backgroundImageUrl: file(place),
    })),
    question: {
      type: 'choice',
      choices: choices.map(({ to, gems, flames }, place) => ({
        id: to,
        assetId: choiceAsset(at, to),
        locked: (gems ?? flames) !== undefined && unlocked !== to,
        isDefault: place === 0,
        conditionType: flames ? ('FLAMES_PURCHASE' as const) : gems ? ('GEMS_PURCHASE' as const) : ('NONE' as const),
        paymentPageId: gems ? paymentPageTypes.STORY_CHOICE : 0,
        averageBet: 0,
        type: '',
        price: flames ?? 0,
      })),
    },
  };
}
const stagesTo = (goal: number) => [...new Set([0.25, 0.5, 0.75, 1].map((share) => Math.ceil(goal * share)))].filter(Boolean);
function stateOf(player: Player) {
  const own = readerOf(player);
  const isOver = !(own.at in script);
  return {
    step: isWaiting(own) ? stepOf(own) : undefined,
    mission: { status: isOver ? 'inactive' : 'active', progress: own.wins, goal: own.toGo, steps: stagesTo(own.toGo) },
    flamesAmount: own.flames,
    skin: own.chapter % 2,
    chapterIndex: own.chapter,
    assetId: storyAsset,
  };
}

hears(Spun, (player, { machine, kind, win }) => {
  if (kind !== 'spin' || win <= 0 || !isReading(player, machine)) return;
  const own = readerOf(player);
  if (isWaiting(own) || !(own.at in script)) return;
  own.wins++;
  own.flames++;
  tell(player, StoryMoved, { machineId: machine });
});

const forSale = (player: Player) => {
  const own = readerOf(player);
  return isOn(player, flag) && isWaiting(own) ? script[own.at]!.choices.find(({ gems, to }) => gems && own.unlocked !== to) : undefined;
};
sells('STORY_CHOICE', (player) => {
  const way = forSale(player);
  return way ? [{ cost: way.gems!, currency: 'GEMS', items: [item(SkuId.STORY_CHOICE, { choiceId: way.to })] }] : [];
});
grants(SkuId.STORY_CHOICE, (player, { choiceId }) => {
  const own = readerOf(player);
  own.unlocked = String(choiceId);
  tell(player, ChoiceUnlocked, { groupId: String(storyMachine), stepId: own.at, choiceId: own.unlocked });
});

export const storiesStandIn = standIn(StoriesServer, {
  state: (player, { machineId }) => (isReading(player, machineId) ? { state: stateOf(player) } : {}),
  choose(player, { stepId, choiceId }) {
    if (!canStillPlay(player, flag, seasonAt(timingOf(flag)(player)))) refuse(410, 'The story goes on another day.');
    const own = readerOf(player);
    // The step has been left behind already: a late or second choice changes nothing.
    if (own.at !== stepId || !isWaiting(own)) return { state: stateOf(player), rewards: [] };
    const way = script[stepId]!.choices.find(({ to }) => to === choiceId) ?? refuse(404, `Step ${stepId} doesn't lead to ${choiceId}.`);
    if (way.gems && own.unlocked !== choiceId) refuse(403, `The way to ${choiceId} is locked.`);
    if ((way.flames ?? 0) > own.flames) refuse(402, `${own.flames} flames are too few.`);
    const prize = endings[stepId];
    const rewards: readonly Item[] = typeof prize === 'function' ? grant(player, prize(player)) : [];
    const chapter = own.chapter + 1;
    Object.assign(own, {
      at: choiceId,
      chapter,
      wins: 0,
      toGo: winsToNext[chapter - 1] ?? 0,
      flames: own.flames - (way.flames ?? 0),
      unlocked: '',
    });
    return { state: stateOf(player), rewards };
  },
});
