/*
 * Plays rounds inside the spins of a machine with three sittings at one server. The first leaves
 * when the bonus begins, the second comes back and plays to the end, and the third opens afresh to
 * read the balance that the second one must show.
 */
import { expect, test } from 'vitest';
import type { SceneSource } from '../../engine/scenes/source.ts';
import { balance } from '../../machine/entries.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { machine } from '../../machine/machine.ts';
import { rulebookOf } from '../../machine/stand-in/rulebook.ts';
import { MachineServer } from '../../machine/testkit.ts';
import { openOnScenes } from '../../machine/view/scene-walk.ts';
import { kitScenes } from '../../machine/view/testkit.ts';
import { Random } from '../../runtime/random.ts';
import { roundRules } from './rules.stand-in.ts';

const sceneFiles = import.meta.glob<SceneSource | readonly SceneSource[]>('./**/*.scene.ts', { import: 'default', eager: true });
/**
 * A scene file exports one scene or a list of them, hence the flat.
 */
const scenes = Object.values(sceneFiles).flat();

/** Machine 585 has answers of the machine service, 491 legacy ones. */
test.each(roundRules.flatMap(({ types: [type] }, i) => [[type!, i % 2 ? 585 : 491] as const]))(
  '%s is played within the spins of machine %i, left after a choice, and paid once',
  async (type, id) => {
    const recipe = machine(id, { features: { freeSpins: freeSpins({ count: 4 }), game: machineGame({ name: 'game', type }) } });
    // Shared by all sittings of a test, as it has to remember the round that was left. The fixed
    // seed makes every run deal alike.
    const server = new MachineServer(() => rulebookOf(recipe), new Random(3));
    const sit = () => openOnScenes(recipe, server, [...kitScenes(recipe), ...scenes]);
    const left = await sit();
    await left.run();
    server.force('game');
    left.slot.press();
    await left.run(() => left.slot.spin.was === 'bonus');

    const back = await sit();
    await back.run();
    const { slot } = await sit();
    expect([back.slot.spin.next, back.slot.entries.get(balance), back.complaints()]).toEqual(['spin', slot.entries.get(balance), []]);
  },
);
