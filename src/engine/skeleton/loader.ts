/*
 * Turns the tree of a skeleton file into the data that poses and animations work on. Names of
 * bones and slots become places in flat lists, so that playing needs no lookups. The setup pose is
 * built first, because the movers of the animations take their resting values and their places
 * from its layout. Whatever doesn't fit throws an error that tells what was wrong.
 */
import type { Atlas } from './atlas.ts';
import { boneProperties, type Key, type MeshData, type SkeletonFile, type TimelineData } from './data.ts';
import { type Animation, type Attachment, type Pose, type SkeletonData, Skin } from './skeleton.ts';

function finite(value: unknown, what: string): number {
  if (typeof value === 'number' && Number.isFinite(value)) return value;
  throw new Error(`${what} is ${JSON.stringify(value)}, but should be a number.`);
}

/**
 * With equal names the first one counts.
 */
function placeOf(names: readonly string[], name: string, what: string): number {
  if (names.includes(name)) return names.indexOf(name);
  throw new Error(`There is no ${what} "${name}". There are: ${names.join(', ')}.`);
}

const isScale = (property: string) => property.startsWith('scale');

/** Checks a file and ties it to the pictures of an atlas. What it can't use is an error. */
export function loadSkeleton(file: SkeletonFile, atlas: Atlas): SkeletonData {
  const { name = '', width = 0, height = 0, bones = [], slots = [] } = file;
  const [boneNames, slotNames] = [bones.map((bone) => bone.name), slots.map((slot) => slot.name)];
  // Each bone has five numbers in the order of `boneProperties`, and after all bones comes one
  // alpha for each slot. The movers below count on this layout. What a bone leaves out is 1 for
  // scales and 0 for the rest.
  const setupPose: Pose = {
    numbers: [
      ...bones.flatMap((bone) => boneProperties.map((key) => finite(bone[key] ?? Number(isScale(key)), `The ${key} of "${bone.name}"`))),
      ...slots.map((slot) => finite(slot.alpha ?? 1, `The alpha of "${slot.name}"`)),
    ],
    attachments: slots.map(({ attachment = '' }) => attachment),
  };

  const skins = new Map<string, Skin>();
  for (const [skinName, bySlot] of Object.entries(file.skins ?? {})) {
    const skin = new Skin(skinName);
    for (const [slot, meshes] of Object.entries(bySlot))
      for (const [key, mesh] of Object.entries(meshes))
        skin.set(placeOf(slotNames, slot, 'slot'), key, attachmentOf(mesh, atlas, bones.length));
    skins.set(skinName, skin);
  }

  // All names and values are checked here, once, so that the returned function can run in each
  // frame without checks.
  const moverOf = (timeline: TimelineData): Animation['apply'] => {
    if (timeline.keys.length === 0) throw new Error(`A timeline of "${timeline.property}" has no keys.`);
    if (timeline.property === 'attachment') {
      const slot = placeOf(slotNames, timeline.slot, 'slot');
      // The last key at or before the time holds. Before the first key the pose keeps what it has.
      // An empty name isn't nullish, so it does replace the attachment.
      return ({ attachments }, time) => void (attachments[slot] = timeline.keys.findLast(([at]) => at <= time)?.[1] ?? attachments[slot]!);
    }
    const { keys, property } = timeline;
    for (const [, value] of keys) finite(value, `A key of "${property}"`);
    if (timeline.property === 'alpha') {
      // With 3 bones, the alpha of slot 1 is number 3 * 5 + 1 = 16.
      const at = bones.length * boneProperties.length + placeOf(slotNames, timeline.slot, 'slot');
      return ({ numbers }, time) => void (numbers[at] = valueAt(keys, time));
    }
    // The angle of bone 2 is number 2 * 5 + 2 = 12.
    const at = placeOf(boneNames, timeline.bone, 'bone') * boneProperties.length + placeOf(boneProperties, property, 'property');
    const rest = setupPose.numbers[at]!;
    // It starts from the setup pose and not from the number it overwrites, so a higher track
    // replaces a lower one instead of adding to it. A resting angle of 10 with a key of 5 gives
    // 15; a resting scale of 2 with a key of 1.5 gives 3.
    return ({ numbers }, time) => void (numbers[at] = isScale(property) ? rest * valueAt(keys, time) : rest + valueAt(keys, time));
  };
  const animationOf = (key: string, timelines: readonly TimelineData[]): Animation => {
    const movers = timelines.map(moverOf);
    // The latest key of all timelines ends the animation. Without timelines it lasts 0 seconds.
    const duration = Math.max(0, ...timelines.flatMap(({ keys }) => keys.map(([time]) => finite(time, `A time in "${key}"`))));
    return { name: key, duration, apply: (pose, time) => movers.forEach((move) => move(pose, time)) };
  };

  // A parent is looked for only among the bones before its child, so a bone can't be its own
  // ancestor, and one pass in order meets parents first. -1 stands for no parent.
  return {
    name,
    width: finite(width, 'The width'),
    height: finite(height, 'The height'),
    parents: bones.map(({ parent }, i) => (parent === undefined ? -1 : placeOf(boneNames.slice(0, i), parent, 'earlier bone'))),
    setupPose,
    skins,
    defaultSkin: skins.get('default'),
    animations: new Map(Object.entries(file.animations ?? {}).map(([key, timelines]) => [key, animationOf(key, timelines)])),
  };
}

function attachmentOf(mesh: MeshData, atlas: Atlas, bones: number): Attachment {
  const region = atlas.get(mesh.region);
  if (!region) throw new Error(`The atlas has no region "${mesh.region}".`);
  const numbers = [mesh.width, mesh.height, ...mesh.vertices.flatMap((vertex) => [vertex.u, vertex.v, ...vertex.bones.flat()])];
  for (const number of numbers) finite(number, `A vertex of "${mesh.region}"`);
  const isWithin = (index: number, length: number) => Number.isInteger(index) && index >= 0 && index < length;
  const hasBones = mesh.vertices.every((vertex) => vertex.bones.every(([bone]) => isWithin(bone, bones)));
  // Corners are places in the list of vertices, and a face needs at least three.
  const hasCorners = mesh.faces.every((face) => face.length >= 3 && face.every((corner) => isWithin(corner, mesh.vertices.length)));
  if (!hasBones || !hasCorners) throw new Error(`The mesh of "${mesh.region}" names bones or vertices that aren't there.`);
  return { ...mesh, region };
}

function valueAt(keys: readonly Key<number>[], time: number): number {
  const next = keys.findIndex(([at]) => at > time);
  // `next` is 0 before the first key and -1 after the last, and `at` takes -1 as the last, so the
  // value stays at the nearer end.
  if (next <= 0) return keys.at(next)![1];
  const [[start, from, curve = 'linear'], [end, to]] = [keys[next - 1]!, keys[next]!];
  // The earlier key's curve rules the way to the next. From 0 at second 0 to 100 at second 1, the
  // time 0.25 gives 25 when linear, 15.625 when smooth and 0 when stepped. `end` is later than
  // `time` and `start` isn't, so this never divides by 0.
  const part = (time - start) / (end - start);
  return from + (to - from) * (curve === 'step' ? 0 : curve === 'smooth' ? part * part * (3 - 2 * part) : part);
}
