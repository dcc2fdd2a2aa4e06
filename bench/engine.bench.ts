/*
 * Times the scripts in a frame of each scene on two engines, 'ours' and 'bare', which get the same
 * model. The scenes run one after another in one browser, and the figures land in a map by name,
 * from which each row picks its own. Two scenes of one name would share the later figures.
 */
import { openBrowser } from './engine/browser.ts';
import scenes from './engine/scenes.ts';
import { type Figures, measuredOnce, type Row } from './row.ts';

const engines = new Map(['ours', 'bare'].map((name) => [name, `${import.meta.dirname}/engine/engines/${name}.ts`]));

/** Scripts in a frame of each scene, beside those of a program that draws this one scene and nothing else. */
const measured = measuredOnce(async (run): Promise<ReadonlyMap<string, Figures>> => {
  const { measure, modelOf, close } = await openBrowser(engines, run);
  const figures = new Map<string, Figures>();
  for (const scene of scenes) {
    const model = await modelOf(scene);
    const [ours, bare] = [await measure('ours', scene, model), await measure('bare', scene, model)];
    // Times count only if the picture is right, so a wrong one ends the run.
    if (!ours.same)
      throw new Error(`"${scene.name}" doesn't look as it should. Compare the pictures of: npx tsx bench/engine/run.ts --shots`);
    figures.set(scene.name, { ours: ours.script, plain: bare.script });
  }
  await close();
  return figures;
});

export default scenes.map(({ name }): Row => ({
  what: `a frame with ${name}`,
  measure: async (run) => (await measured(run)).get(name)!,
}));
