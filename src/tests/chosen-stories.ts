import { featureIn, type Story } from '../stand-in/story.ts';
import { placeOf } from './testkit.ts';

const files = import.meta.glob<Record<string, Story>>('../**/stories.ts', { import: 'default', eager: true });
const opened = Object.entries(files).flatMap(([file, stories]) =>
  Object.entries(stories).flatMap(([name, story]) => (story.opens ? [{ path: `${featureIn(placeOf(file))}/${name}`, story }] : [])),
);

/** `STORIES=offers,clans/wall` plays all of these, `STORIES=3/20` every twentieth from the third on. */
export function chosenStories(usual: string, { inMachines }: { readonly inMachines: boolean }): typeof opened {
  const asked = process.env['STORIES'] ?? usual;
  const [from = 0, step = 0] = /^\d+\/\d+$/.test(asked) ? asked.split('/').map(Number) : [];
  const played = opened.filter(({ story }) => inMachines || !story.machine);
  return played.filter(({ path }, place) => (step ? place % step === from : asked.split(',').some((word) => path.includes(word))));
}
