/*
 * Checks what `Sounds` and the sound nodes let be heard, by comparing lines such as "coin plays"
 * or "lobby to 1 in 800 ms". `quietGame` builds a game around a fake speaker that writes such a
 * line for each start, fade and stop; no sound ends by itself there, a test calls `end` for that.
 * The tests ask for sounds and then call `after`, which moves game time, lets pending promises
 * finish and hands over the lines written since the last call. Each test has its own game and
 * storage, so nothing carries over.
 */
import { expect, test } from 'vitest';
import { settingsIn } from '../../runtime/settings.ts';
import { Content } from '../content/content.ts';
import { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { getMethodHolder } from '../nodes/properties.ts';
import { SoundNode, SoundVolumeNode } from './sound-node.ts';
import { Sounds } from './sounds.ts';
import type { Speaker, Start } from './speaker.ts';

/** A game whose sounds are written down instead of played. Those in a key come when `arriving` is over. */
async function quietGame({ lost = 0, isPhone = false, arriving = Promise.resolve(), opened = Promise.resolve() } = {}) {
  const heard: string[] = [];
  const loaded: string[] = [];
  const playing = new Map<string, Start>();
  const speaker: Speaker = {
    opened,
    keepsStep: !isPhone,
    changesSpeed: !isPhone,
    load: async ({ 'audio/ogg': file = '' }) => {
      loaded.push(file);
      // Counts down over all loads, so with `lost: 1` the first one fails and the next one
      // succeeds.
      if (lost-- > 0) throw new Error('offline');
      if (file.includes('/key')) await arriving;
      return (start) => {
        const name = file.replace('effects/', '');
        heard.push(`${name} plays`);
        playing.set(name, start);
        return {
          fade: (volume, ms) => void heard.push(`${name} to ${volume} in ${ms} ms`),
          stop: (ms) => void heard.push(`${name} stops in ${ms} ms`),
        };
      };
    },
  };
  const game = new Game();
  const entry = (name: string) => ({ type: 'sound', name, folder: 'effects', urls: { 'audio/ogg': name } });
  game.content = Object.assign(new Content(game), {
    asset: (_: string, name: string) => entry(name),
    folderOf: (id: string) => id,
  });
  const store = new Map<string, string>();
  const storage = {
    getItem: (key: string) => store.get(key) ?? null,
    setItem: (key: string, value: string) => void store.set(key, value),
    removeItem: (key: string) => void store.delete(key),
  };
  const restart = () => new Sounds(game, speaker, settingsIn(storage));
  game.sounds = restart();
  /** Lets time pass, and tells what was heard. */
  const after = async (ms: number) => {
    game.frame(ms);
    // The timer fires only after promises that are already settled have been worked off, so
    // loading and starting are over before the lines are read.
    await new Promise((done) => setTimeout(done));
    return heard.splice(0);
  };
  return { game, sounds: game.sounds, after, restart, playing, loaded, end: (name: string) => playing.get(name)?.ended() };
}

test('many sounds at once stay a few: the oldest make room', async () => {
  const { sounds, after } = await quietGame();
  const coins: string[] = [];
  for (let i = 0; i < 5; i++) {
    sounds.play('coin');
    coins.push(...(await after(30)));
  }
  // They are asked for at 0, 30, 60, 90 and 120 ms. Those at 30 and 90 come less than 40 ms after
  // the one that started last and join it, so three start, at 0, 60 and 120.
  expect(coins, 'within 40 ms only one is heard, and never more than three').toEqual(['coin plays', 'coin plays', 'coin plays']);

  for (const name of ['a', 'b', 'c', 'd', 'e', 'f']) sounds.play(name);
  const heard = await after(0);
  // The three coins and a to e make eight, the most at once. Only f goes beyond that, and the
  // oldest coin makes room for it.
  expect(heard.filter((line) => line.includes('stops'))).toEqual(['coin stops in 30 ms']);
});

test('music sinks under a big win and rises after it', async () => {
  const { sounds, after, end } = await quietGame();
  sounds.music('lobby');
  expect(await after(0)).toEqual(['lobby plays', 'lobby to 1 in 800 ms']);
  sounds.play('big-win');
  expect(await after(0)).toEqual(['big-win plays', 'big-win to 1 in 200 ms', 'lobby to 0.32 in 200 ms']);
  end('big-win');
  expect(await after(0)).toContain('lobby to 1 in 600 ms');
});

test('effects are heard in the key of the music: the common ones at its pitch until it has brought its own', async () => {
  let arrive = () => {};
  const { game, sounds, after, playing } = await quietGame({ arriving: new Promise<void>((done) => (arrive = done)) });
  // A folder `key-3` means three semitones lower, a speed of 2 ** (-3 / 12) = 0.84. The one under
  // `7/` belongs to other music and must not be taken.
  const known = ['585/key-3/win-1', '585/key-3/spin', '585/key-3/big-win', '7/key2/win-1', 'win-1', 'spin', 'big-win', 'error'];
  Object.defineProperty(game.content, 'sounds', { value: known });
  const hear = async () => {
    await after(100);
    const names = ['win-1', 'spin', 'big-win', 'error'];
    const handles = names.map((name) => sounds.play(name));
    const lines = (await after(0)).filter((line) => line.endsWith(' plays')).map((line) => line.slice(0, -' plays'.length));
    for (const handle of handles) handle.stop();
    return lines.map((name) => `${name} ${playing.get(name)!.speed.toFixed(2)}`);
  };
  sounds.music('lobby');
  const machine = sounds.music('585/music');
  const early = await hear();
  arrive();
  const later = await hear();
  machine.dispose();
  // `big-win` keeps its speed while its own version is missing, since a slower one would reach its
  // moment too late. `spin` stays at 0.84 even later: it isn't among the recorded names, so a
  // device that can change the speed doesn't load its version.
  expect({ early, later, afterwards: await hear() }).toEqual({
    early: ['win-1 0.84', 'spin 0.84', 'big-win 1.00', 'error 1.00'],
    later: ['585/key-3/win-1 1.00', 'spin 0.84', '585/key-3/big-win 1.00', 'error 1.00'],
    afterwards: ['win-1 1.00', 'spin 1.00', 'big-win 1.00', 'error 1.00'],
  });
});

test('a phone has higher recordings for a count that climbs, and softens music whose tune should rest', async () => {
  const { game, sounds, after } = await quietGame({ isPhone: true });
  Object.defineProperty(game.content, 'sounds', { value: ['ocean', 'ocean-calm', 'count', 'count-2', 'count-3'] });
  const count = sounds.play('count', { loop: true });
  const heard = [await after(0)];
  // Each 0.2 above 1 is one step up, to the third at most: 1.1 stays at `count`, 1.25 and 1.3 both
  // give `count-2`, and 1.6 gives `count-3`. Where the recording stays the same, nothing restarts.
  for (const speed of [1.1, 1.25, 1.3, 1.6]) heard.push((count.change({ speed }), await after(0)));
  expect(heard).toEqual([['count plays'], [], ['count stops in 30 ms', 'count-2 plays'], [], ['count-2 stops in 30 ms', 'count-3 plays']]);

  count.stop();
  sounds.music('ocean');
  await after(0);
  sounds.calmMusic().dispose();
  expect(await after(0)).toEqual(['ocean to 0.7 in 500 ms', 'ocean to 1 in 500 ms']);
});

test('while the tune rests, the same music goes on without it', async () => {
  const { game, sounds, after } = await quietGame();
  Object.defineProperty(game.content, 'sounds', { value: ['ocean', 'ocean-calm'] });
  sounds.music('ocean');
  // The calm version is loaded only after the music has started. Here it gets time to arrive, so
  // that the change comes at once.
  await after(0);
  const resting = sounds.calmMusic();
  expect(await after(0)).toEqual(['ocean-calm plays', 'ocean to 0 in 300 ms', 'ocean-calm to 1 in 300 ms']);
  resting.dispose();
  expect(await after(0)).toEqual(['ocean-calm stops in 500 ms', 'ocean to 1 in 500 ms']);
});

test('the last who asks for music is heard, and then the one before', async () => {
  const { sounds, after } = await quietGame();
  sounds.music('lobby');
  const machine = sounds.music('ocean');
  await after(0);
  machine.dispose();
  expect(await after(0)).toEqual(['ocean stops in 400 ms', 'lobby plays', 'lobby to 1 in 800 ms']);
});

test("whoever lets go of their music twice takes away nobody else's", async () => {
  const { sounds, after } = await quietGame();
  sounds.music('lobby');
  const wheel = sounds.music('wheel');
  await after(0);
  wheel.dispose();
  // A wish is removed by identity, so the second call finds nothing and `lobby` stays.
  wheel.dispose();
  expect(await after(0)).toEqual(['wheel stops in 400 ms', 'lobby plays', 'lobby to 1 in 800 ms']);
});

test('music that the network has lost comes when it is back', async () => {
  const { sounds, after } = await quietGame({ lost: 1 });
  sounds.music('lobby');
  // The failed load is repeated after 10 s of game time: 9 s bring nothing, the tenth brings the
  // music.
  expect([await after(0), await after(9_000), await after(1_000)]).toEqual([[], [], ['lobby plays', 'lobby to 1 in 800 ms']]);
});

test('a sound from the web is loaded ahead, and then played in time', async () => {
  const { sounds, after } = await quietGame();
  // The query is cut off before the ending is looked at, so this counts as Ogg, the only format
  // that the fake speaker reads.
  const speech = 'https://stories.example/hello.ogg?v=2';
  await sounds.load(speech);
  sounds.play(speech);
  expect(await after(0)).toEqual([`${speech} plays`]);
});

test('music begins with the first touch, and what has rung before that stays silent', async () => {
  let touch = () => {};
  const { sounds, after } = await quietGame({ opened: new Promise((done) => (touch = done)) });
  sounds.music('lobby');
  sounds.play('coin');
  // After 1000 ms the coin is past the 300 ms that a sound may be late. Music is a loop, for which
  // that limit doesn't hold.
  const before = await after(1000);
  touch();
  expect([before, await after(0)]).toEqual([[], ['lobby plays', 'lobby to 1 in 800 ms']]);
});

test('a sound stays in memory as long as its package', async () => {
  const { game, sounds, after, loaded } = await quietGame();
  // The first round loads the sound, the second keeps it because its folder doesn't match, and the
  // third has to load it again. The 50 ms between them exceed the 40 within which a call would
  // only join the last sound.
  for (const gone of ['', 'other effects', 'effects']) {
    game.content.onUnloadPackage.emit(gone);
    sounds.play('ring');
    await after(50);
  }
  expect(loaded).toEqual(['effects/ring', 'effects/ring']);
});

test('two who ask for a sound at the same moment hear it once, as loud as either wants it, until both have stopped it', async () => {
  const { sounds, after } = await quietGame();
  const [one, other] = [sounds.play('hum', { loop: true, volume: 0.5 }), sounds.play('hum', { loop: true })];
  const heard = [await after(0)];
  // The louder one leaves first, so the volume falls to 0.5; its second stop does nothing, and the
  // last handle ends the sound.
  for (const step of [() => other.stop(), () => other.stop(), () => one.stop()]) heard.push((step(), await after(0)));
  expect(heard).toEqual([['hum plays'], ['hum to 0.5 in 30 ms'], [], ['hum stops in 30 ms']]);
});

test('a celebration that the player skips stays silent when the music rises again', async () => {
  const { sounds, after } = await quietGame();
  const celebration = sounds.play('big-win');
  await after(0);
  celebration.stop(150);
  // The end of a fanfare also mixes all volumes anew. A fade for the stopped voice would show here
  // as a second line, and bring it back.
  expect(await after(0)).toEqual(['big-win stops in 150 ms']);
});

test('a fanfare fades with the scene that began it, and a coin rings on', async () => {
  const { game, after } = await quietGame();
  const popup = new SceneNode(game);
  for (const name of ['coin', 'big-win']) getMethodHolder(popup, 'PlaySound')!(popup, name);
  await after(0);
  popup.dispose();
  expect((await after(0)).filter((line) => line.includes('stops'))).toEqual(['big-win stops in 500 ms']);
});

test('mute stops everything at once and holds after a restart; only music and loops come back', async () => {
  const { sounds, after, restart } = await quietGame();
  sounds.music('lobby');
  sounds.play('reels', { loop: true });
  await after(0);
  sounds.isMuted = true;
  sounds.play('coin');
  expect(await after(100)).toEqual(['reels stops in 30 ms', 'lobby stops in 30 ms']);
  expect(restart().isMuted).toBe(true);
  sounds.isMuted = false;
  // `coin` is missing here: asked for while muted and not a loop, it was over at once. Loops are
  // resumed before the music, which gives the order.
  expect(await after(100)).toEqual(['reels plays', 'lobby plays', 'lobby to 1 in 800 ms']);
});

test('nothing is heard while the player is away, and nothing catches up afterwards', async () => {
  const { game, sounds, after } = await quietGame();
  game.isPaused = true;
  game.paused.emit();
  // A sound that isn't a loop is over at once while the game doesn't run, so there is nothing left
  // to resume.
  sounds.play('coin');
  game.isPaused = false;
  game.resumed.emit();
  expect(await after(100)).toEqual([]);
});

test('the loop of a scene outlasts a crowd of sounds and a silence, and follows the volume around it', async () => {
  const { game, after } = await quietGame();
  const around = new SoundVolumeNode(game);
  const hum = Object.assign(new SoundNode(game), { soundName: 'hum', loop: true });
  around.add(hum);
  const heard: string[] = [];
  const steps = [
    () => (hum.playing = true),
    () => [...'abcdefgh'].forEach((name) => game.sounds.play(name)),
    () => (game.sounds.isMuted = true),
    () => (game.sounds.isMuted = false),
    () => (around.volume = 0.5),
    () => around.dispose(),
  ];
  for (const step of steps) {
    step();
    heard.push((await after(50)).filter((line) => line.startsWith('hum')).join());
  }
  // Eight more sounds are one too many beside the hum, but a loop is passed over and `a` goes
  // instead. Disposing of the surrounding node ends the hum through its `life`.
  expect(heard).toEqual(['hum plays', '', 'hum stops in 30 ms', 'hum plays', 'hum to 0.5 in 30 ms', 'hum stops in 30 ms']);
});
