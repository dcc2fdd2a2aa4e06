import { featureIn, type Story } from '../stand-in/story.ts';
import { placeOf } from './testkit.ts';

const files = import.meta.glob<Record<string, Story>>('../**/stories.ts', { import: 'default', eager: true });
const all = Object.entries(files).flatMap(([file, stories]) =>
  Object.entries(stories).map(([name, story]) => ({ path: `${featureIn(placeOf(file))}/${name}`, story })),
);

interface Kind {
  readonly inMachines: boolean;
  /** Those in which something happens to the player, instead of those that they open. */
  readonly happen?: boolean;
}

/** `STORIES=offers,clans/wall` plays all of these, `STORIES=3/20` every twentieth from the third on. */
export function chosenStories(usual: string, { inMachines, happen = false }: Kind): typeof all {
  const asked = process.env['STORIES'] ?? usual;
  const [from = 0, step = 0] = /^\d+\/\d+$/.test(asked) ? asked.split('/').map(Number) : [];
  const played = all.filter(({ story }) => (happen ? story.happens : story.opens) && (inMachines || !story.machine));
  return played.filter(({ path }, place) => (step ? place % step === from : asked.split(',').some((word) => path.includes(word))));
}
