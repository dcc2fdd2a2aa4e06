import type { SceneNode } from '../../engine/nodes/node.ts';
import { build, holder, label, type SceneView, sceneView, states, type ViewOf } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';

const parts = { hero: states('heroIndication', 'IDLE', 'ACTIVE'), badge: holder('heroLevel'), level: label('heroLevelTxt') };
/** The lion is hero 1, the wolf hero 2. */
const scenes: readonly SceneView<typeof parts>[] = [0, 1].map((index) => sceneView(`Heroes/Indication/sceneHero_${index}.object`, parts));

type HeroIndication = ViewOf<(typeof scenes)[number]>;

/** Shows a hero with their level. Nothing for heroes that have no game. */
export async function resolveIndicationForHero(
  host: Host,
  heroId: number,
  level: number,
  into: SceneNode,
): Promise<HeroIndication | undefined> {
  const scene = scenes[heroId - 1];
  if (!scene) return undefined;
  const view = await build(host, scene, into);
  view.badge.visible = level > 0; // some games are the same for all levels, and name none
  view.level.text = String(level);
  view.hero.state = 'IDLE';
  return view;
}
