import { machineScene } from '../machine/look/machine-scene.ts';
import { loadMachine, registry } from './registry.ts';

/** The screen of every machine, made from its recipe. */
export default await Promise.all(
  Object.entries(registry).map(async ([id, { theme }]) => machineScene(await loadMachine(Number(id)), theme)),
);
