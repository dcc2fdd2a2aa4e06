import { openBrowser } from './engine/browser.ts';
import scenes from './engine/scenes.ts';
import type { Row } from './row.ts';

const engines = new Map(['ours', 'bare'].map((name) => [name, `${import.meta.dirname}/engine/engines/${name}.ts`]));

/** Scripts in a frame, beside those of a program that draws this one scene and nothing else. */
const rows: readonly Row[] = scenes.map((scene) => ({
  what: `a frame with ${scene.name}`,
  async measure() {
    const { measure, modelOf, close } = await openBrowser(engines);
    const model = await modelOf(scene);
    const [ours, bare] = [await measure('ours', scene, model), await measure('bare', scene, model)];
    await close();
    if (!ours.same)
      throw new Error(`"${scene.name}" doesn't look as it should. Compare the pictures of: npx tsx bench/engine/run.ts --shots`);
    return { ours: ours.script, plain: bare.script };
  },
}));
export default rows;
