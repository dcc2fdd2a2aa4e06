/*
 * Builds one scene for each character number, a doll put together from separate pictures of head,
 * body, arms and legs. The step constants at the top are plain descriptions that find their nodes
 * by id, so the same ones serve every person. The pose node carries two sets of states: one turns
 * the doll to the front or the back, the other plays what it does. Name, bubble and button stand
 * outside the doll and so aren't shrunk by its scale of 0.74.
 */
import {
  button,
  container,
  forever,
  full,
  holder,
  type Look,
  on,
  par,
  repeat,
  scene,
  sprite,
  type Step,
  text,
  to,
  wait,
} from '../../../../engine/scenes/source.ts';
import { showingOnly } from '../../../../framework/look/controls.ts';
import { asTyped, halo } from '../../../../framework/look/parts.ts';
import { characterCount } from '../model/records.ts';
import { personSize } from '../plan.ts';

/** A limb hangs at the middle of its box, round which it swings. */
const limb = (id: string, picture: string, box: readonly [number, number], x: number, y: number) =>
  container({ id, at: 'top left', x: x - box[0] / 2, y: y - box[1] / 2, size: box }, sprite(picture, { at: 'top left' }));

/**
 * These are the ids that person gives to its limbs, and the steps below find the nodes by them. A
 * renamed limb has to be renamed here too.
 */
const limbs = ['legFar', 'legNear', 'armFar', 'armNear'];
/**
 * Undoes both a walk and a seat: angles back to 0, the shortened legs back to full length, the
 * body back down. With 0 ms it is an instant reset, which is how a wave starts.
 */
const still = (ms = 140): Step => [
  par(
    ...limbs.map((id) => on(id, to({ angle: 0 }, ms))),
    ...['legFar', 'legNear'].map((id) => on(id, to({ scaleY: 1 }, ms))),
    on('body', to({ y: 0 }, ms)),
  ),
];
/**
 * A quarter of a full swing, in milliseconds. A leg takes 150 to reach its first end and then 300
 * each way, 600 for the round. The body rises and falls in 300, so it bobs twice in that time,
 * highest when the legs are furthest apart.
 */
const beat = 150;
/**
 * The first move starts from the middle and is half as long as the others, which keeps the speed
 * even. Limbs given opposite signs swing against each other.
 */
const swing = (id: string, far: number): Step =>
  on(id, to({ angle: far }, beat), forever(to({ angle: -far }, 2 * beat, 'linear'), to({ angle: far }, 2 * beat, 'linear')));

/** On the stool: legs to the front, a little higher than they stand. */
const seated = (ms: number): Step =>
  par(
    on('legNear', to({ angle: -52, scaleY: 0.78 }, ms)),
    on('legFar', to({ angle: -60, scaleY: 0.78 }, ms)),
    on('body', to({ y: -18 }, ms)),
  );
/**
 * Hands held out towards the machine. The near arm's -38 is also where each press ends, so the
 * loop goes on from here without a jump.
 */
const rest = par(on('armNear', to({ angle: -38 }, 160)), on('armFar', to({ angle: -30 }, 160)));
/**
 * One round takes 2990 ms: press and release 410, wait 1500, nod 380, wait 700. It never ends by
 * itself, so nothing could follow it in a sequence.
 */
const press: Step = forever(
  on('armNear', to({ angle: -74 }, 150, 'in'), to({ angle: -38 }, 260, 'spring')),
  wait(1500),
  on('head', to({ y: -4 }, 140), to({ y: 0 }, 240, 'spring')),
  wait(700),
);
/**
 * The arms go up first, then come three hops of 340 ms each. They are still raised at the end; the
 * state that uses this lowers them.
 */
const cheer: Step = [
  par(on('armNear', to({ angle: -158 }, 160)), on('armFar', to({ angle: 158 }, 160))),
  repeat(3, on('body', to({ y: -34 }, 170), to({ y: -10 }, 170, 'in'))),
];

const front: Look = { at: 'top left' };
/**
 * Both views lie in the doll at once under ids made from the part's name, and one of them is
 * shown. `backX` is for a back picture that needs another place: the head stands at 34 from the
 * front and at 30 from behind.
 */
const faces = (n: number, part: 'head' | 'body', x: number, y: number, backX = x) => [
  container({ id: `${part}Front`, at: 'top left', size: full }, sprite(`SocialLiftCharacters/${n}/${part}-front`, { ...front, x, y })),
  container({ id: `${part}Back`, at: 'top left', size: full }, sprite(`SocialLiftCharacters/${n}/${part}-back`, { ...front, x: backX, y })),
];
/**
 * Head and body change together, so the doll never has a face over its back. The ids must match
 * those that faces makes.
 */
const shown = showingOnly({ front: ['headFront', 'bodyFront'], back: ['headBack', 'bodyBack'] });
/** From behind, the arm that is near is the other one. */
const turned = (view: 'front' | 'back'): Step => [
  shown[view]!,
  on('armNearPlace', to({ x: view === 'front' ? 0 : 40 })),
  on('armFarPlace', to({ x: view === 'front' ? 0 : -34 })),
];

/** Somebody in a room; their feet stand at the middle of the lower edge. */
const person = (n: number) => {
  // One picture serves both arms, and one both legs, in either view. Turning round therefore moves
  // only the places that hold the arms, while movements turn the arms inside them, and neither
  // overwrites the other.
  const arm = `SocialLiftCharacters/${n}/arm`;
  const leg = `SocialLiftCharacters/${n}/leg`;
  return scene(
    `SocialLiftCharacters/scenePerson${n}.object`,
    container(
      {
        id: 'person',
        size: personSize,
        pivot: 'bottom',
        states: {
          comes: par(to({ scale: [0.2, 1] }, 320, 'spring'), to({ alpha: [0, 1] }, 160)),
          disappears: par(to({ scale: 0.2 }, 260, 'in'), to({ alpha: 0 }, 260, 'in')),
        },
      },
      sprite('SocialLiftCharacters/shadow', { at: 'bottom', y: 12 }),
      halo(150, '#ff7a1c', { id: 'fire', at: 'bottom', y: 10, hidden: true }),
      container(
        { id: 'doll', at: 'bottom', size: [150, 168], scale: 0.74, pivot: 'bottom' },
        container(
          {
            id: 'pose',
            states: [
              { front: turned('front'), back: turned('back') },
              {
                stand: [still(), forever(wait(1400 + n * 130), on('head', to({ y: -3 }, 500), to({ y: 0 }, 600)))],
                walk: [
                  par(
                    on('legNear', to({ scaleY: 1 }, 80)),
                    on('legFar', to({ scaleY: 1 }, 80)),
                    swing('legNear', 30),
                    swing('legFar', -30),
                    swing('armNear', -26),
                    swing('armFar', 26),
                    on('body', forever(to({ y: -6 }, beat), to({ y: 0 }, beat, 'in'))),
                  ),
                ],
                sitDown: [on('body', to({ y: -30 }, 180), to({ y: -18 }, 140, 'in')), par(seated(180), rest)],
                play: [par(seated(0), rest), press],
                cheer: [cheer, par(on('armNear', to({ angle: 0 }, 160)), on('armFar', to({ angle: 0 }, 160)))],
                getUp: [on('body', to({ y: -30 }, 140)), still(180)],
                wave: [
                  still(0),
                  on('armNear', to({ angle: -140 }, 160), repeat(3, to({ angle: -165 }, 130), to({ angle: -125 }, 130))),
                  still(),
                ],
              },
            ],
          },
          container(
            { id: 'body' },
            container({ id: 'armFarPlace' }, limb('armFar', arm, [32, 28], 93, 78)),
            limb('legFar', leg, [36, 24], 83, 118),
            limb('legNear', leg, [36, 24], 67, 120),
            faces(n, 'body', 37, 62),
            container({ id: 'head' }, faces(n, 'head', 34, -12, 30)),
            container({ id: 'armNearPlace' }, limb('armNear', arm, [32, 28], 55, 80)),
          ),
        ),
      ),
      text('', 'label-small', { id: 'nameTxt', at: 'bottom', y: 34, size: [160, 32], fontSize: 26, ...asTyped }),
      container(
        {
          id: 'bubble',
          at: 'top',
          y: -74,
          size: [78, 78],
          pivot: 'bottom',
          hidden: true,
          states: { pop: to({ scale: [0.2, 1] }, 260, 'spring') },
        },
        sprite('SocialLiftCharacters/bubble', { size: full }),
        holder('bubblePicture', { margin: [14, 10, 14, 22] }),
      ),
      button('bubbleBtn', { at: 'top', y: -44, size: [52, 52], hidden: true }, sprite('SocialLiftCharacters/smile', { size: full })),
    ),
  );
};

/**
 * Characters count from 1, so index 0 makes scenePerson1. Type 0 has no scene: the room takes it
 * to mean that the player hasn't chosen yet.
 */
export default Array.from({ length: characterCount }, (_, i) => person(i + 1));
