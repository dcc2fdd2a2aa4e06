import { Game } from '../src/engine/game/game.ts';
import { getPath, hall } from '../src/features/social/room/model/floor.ts';
import { nobody } from '../src/features/social/room/model/room.ts';
import { buildPerson, CharacterPresenter, spotOn } from '../src/features/social/room/people/character.ts';
import scenes from '../src/features/social/room/people/person.scene.ts';
import { GameServer, startGame } from '../src/framework/testkit.ts';
import { range } from '../src/runtime/numbers.ts';
import { Random } from '../src/runtime/random.ts';
import { showPictures } from './pictures.ts';
import { type Row, times } from './row.ts';

const frames = 2000;

const walking: Row = {
  what: 'a frame of a room in which 30 people walk, against its budget',
  async measure(run) {
    const { session, screen } = await startGame([], new GameServer(), scenes);
    const game = session.get(Game);
    showPictures(game);
    const chance = new Random(5);
    const people = await Promise.all(
      range(30).map(async (i) => {
        const spot = spotOn(screen);
        const view = await buildPerson(session, spot, 1 + (i % 6));
        return new CharacterPresenter(session, spot, view, { ...nobody, characterType: 1, position: hall[i * 2]! }, chance, screen);
      }),
    );
    const walk = () => {
      for (const person of people)
        if (person.state === 'STANDING') session.start(() => person.updateNewPath(getPath(person.currentTargetCell, chance.pick(hall)!)));
    };
    let ours = Infinity;
    for (let round = 0; round < times(run, 5); round++) {
      let spent = 0;
      for (let frame = 0; frame < times(run, frames); frame++) {
        walk();
        const began = performance.now();
        game.frame(16);
        spent += performance.now() - began;
        await Promise.resolve();
        await new Promise((done) => void setImmediate(done));
      }
      ours = Math.min(ours, spent / frames);
    }
    session.end();
    return { ours, plain: 1 };
  },
};
export default [walking];
