import type { RoundAnswer, RoundMoment } from '../../bonus/rounds/api.ts';
import { playRounds, round } from '../../machine/kit/bonus-round.ts';
import { writeOffered } from '../../machine/kit/offered.ts';
import { progressiveStar } from '../../machine/kit/round-popups.ts';
import { feature } from '../../machine/machine.ts';
import { flight, play, playSound, set, stopSound } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

/** Each wants so many stars, and the first to have them is flown. */
export const levels = [
  { freeSpins: 15, multiplier: 2 },
  { freeSpins: 10, multiplier: 3 },
  { freeSpins: 8, multiplier: 4 },
  { freeSpins: 5, multiplier: 7 },
] as const;
export const starsPerLevel = 3;
export const letterCount = levels.length * starsPerLevel;

export const scene = 'bonus/round0/scene.object';
export const starScene = 'bonus/round0/star.object';

interface Letter {
  readonly item: number;
  readonly level: number;
  /** From 1, the stars of its level. */
  readonly star: number;
}

/** Until the end the answer tells only the letters that are open, then all of them. */
function lettersIn({ userChoices = [], values = [] }: RoundAnswer, moment: RoundMoment) {
  const isOver = moment === 'finish';
  const levelOf = (item: number) => values[isOver ? item : userChoices.indexOf(item)] ?? 0;
  const opened = userChoices.map((item, i): Letter => {
    const level = levelOf(item);
    return { item, level, star: userChoices.slice(0, i + 1).filter((each) => levelOf(each) === level).length };
  });
  const left = isOver ? values.flatMap((level, item) => (userChoices.includes(item) ? [] : { item, level })) : [];
  return { opened, left, isOver };
}
type Letters = ReturnType<typeof lettersIn>;

const itemNode = (item: number) => `${scene}.item_${item}`;
const writeFlights = writeOffered(
  levels.map((_, level) => `${scene}.progressive${level}`),
  () => true,
);
const restore = ({ opened }: Letters): Step<Slot> => [
  writeFlights,
  opened.map(({ item, level, star }) => [set(itemNode(item), `open_${level}`), set(progressiveStar(scene, level, star), 'on')]),
];

function answered({ opened, left, isOver }: Letters): Step<Slot> {
  const letter = opened.at(-1);
  if (!letter) return undefined;
  const { item, level, star } = letter;
  const to = progressiveStar(scene, level, star);
  return [
    play(itemNode(item), `win_${level}`),
    flight(starScene, { from: itemNode(item), to, ms: 480 }),
    play(to, 'show'),
    isOver && [
      par(play(`${scene}.progressive${level - 1}`, 'win'), ...left.map((each) => play(itemNode(each.item), `dim_${each.level}`))),
      wait(900),
    ],
  ];
}

/** Three scatters bring the post: the player opens letters until one of the flights has all its stars. */
export const starRound = feature({
  when: ({ next }) => next === 'bonus',
  play: {
    bonus: (spin) => [
      playSound('round_music'),
      playRounds('stars', {
        0: round<Letters>({
          scene,
          model: lettersIn,
          items: Array.from({ length: letterCount }, (_, item) => `item_${item}`),
          start: () => writeFlights,
          restore,
          answered,
        }),
      })(spin),
      stopSound('round_music'),
    ],
  },
  brings: { miniGame: 'stars', sounds: { round_music: '364/music-respins' } },
});
