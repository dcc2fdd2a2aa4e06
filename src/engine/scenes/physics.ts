/** Rigid bodies and their joints, as scene files describe them. Flags stay the numbers that are stored. */

import { f32, i32, type Of, record, section, tuple, vector } from './fields.ts';

/** Files hold the places in these lists. Angles are degrees. */
export const bodyTypes = ['static', 'kinematic', 'dynamic'] as const;
/**
 * Each entry is also a key of `physicsSections`, so the number of a type leads to the list with
 * its records: 0 to the polygons, 1 to the edges.
 */
export const shapeTypes = ['physicsPolygonShape', 'physicsEdgeShape'] as const;
/**
 * The order matches that of the section numbers: place 0 is section 51, place 5 the revolute joint
 * in section 56, place 8 the wheel joint in 59. Moving an entry would change what `jointType`
 * means in existing files.
 */
export const jointTypes = [
  'physicsDistanceJointDef',
  'physicsFrictionJointDef',
  'physicsMotorJointDef',
  'physicsPrismaticJointDef',
  'physicsPulleyJointDef',
  'physicsRevoluteJointDef',
  'physicsRopeJointDef',
  'physicsWeldJointDef',
  'physicsWheelJointDef',
] as const;

/**
 * Begins every joint record except that of the motor joint, which has no anchors. A field added
 * here would shift all that follows in the other eight.
 */
const joint = { collideConnected: i32, localAnchorA: vector, localAnchorB: vector };
/**
 * Comes last in the distance, weld and wheel joints.
 */
const spring = { frequencyHz: f32, dampingRatio: f32 };

/**
 * The order of the fields is the order of the bytes, so they can't be sorted or grouped anew: a
 * revolute joint stores `motorSpeed` before `maxMotorTorque`, a wheel joint the other way round.
 * records.ts spreads this table into `sections`, so names and numbers must be unique there too; of
 * two sections with the same number, only the later one would be found when reading.
 */
export const physicsSections = {
  /** All eight vertices are stored, whatever `count` says. */
  physicsPolygonShape: section(
    46,
    record({ radius: f32, count: i32, vertices: tuple(vector, vector, vector, vector, vector, vector, vector, vector) }),
  ),
  /** Its two ends, then the neighbours before and after it. */
  physicsEdgeShape: section(
    47,
    record({ vertex1: vector, vertex2: vector, vertex0: vector, vertex3: vector, hasVertex0: i32, hasVertex3: i32 }),
  ),
  physicsFixtureDef: section(
    48,
    record({
      density: f32,
      sensor: i32,
      friction: f32,
      restitution: f32,
      filterCategoryBits: i32,
      filterMaskBits: i32,
      filterGroupIndex: i32,
    }),
  ),
  physicsBodyDef: section(
    49,
    record({
      bodyType: i32,
      position: vector,
      angle: f32,
      bullet: i32,
      allowSleep: i32,
      angularDamping: f32,
      angularVelocity: f32,
      fixedRotation: i32,
      gravityScale: f32,
      linearDamping: f32,
      linearVelocity: vector,
    }),
  ),
  /** `bodyFixturesIndices` is a list of fixture bindings. Ids are texts. */
  physicsBodyBinding: section(
    50,
    record({ worldIndex: i32, bodyDefIndex: i32, bodyIdIndex: i32, bodyFixturesIndices: i32, bodyNodeIndex: i32 }),
  ),
  physicsDistanceJointDef: section(51, record({ ...joint, length: f32, ...spring })),
  physicsFrictionJointDef: section(52, record({ ...joint, maxForce: f32, maxTorque: f32 })),
  physicsMotorJointDef: section(
    53,
    record({
      collideConnected: i32,
      linearOffset: vector,
      angularOffset: f32,
      maxForce: f32,
      maxTorque: f32,
      correctionFactor: f32,
    }),
  ),
  physicsPrismaticJointDef: section(
    54,
    record({
      ...joint,
      localAxisA: vector,
      referenceAngle: f32,
      enableLimit: i32,
      lowerTranslation: f32,
      upperTranslation: f32,
      enableMotor: i32,
      maxMotorForce: f32,
      motorSpeed: f32,
    }),
  ),
  physicsPulleyJointDef: section(55, record({ ...joint, groundAnchorA: vector, groundAnchorB: vector, ratio: f32 })),
  physicsRevoluteJointDef: section(
    56,
    record({
      ...joint,
      referenceAngle: f32,
      enableLimit: i32,
      lowerAngle: f32,
      upperAngle: f32,
      enableMotor: i32,
      motorSpeed: f32,
      maxMotorTorque: f32,
    }),
  ),
  physicsRopeJointDef: section(57, record({ ...joint, maxLength: f32 })),
  physicsWeldJointDef: section(58, record({ ...joint, referenceAngle: f32, ...spring })),
  physicsWheelJointDef: section(
    59,
    record({ ...joint, localAxisA: vector, enableMotor: i32, maxMotorTorque: f32, motorSpeed: f32, ...spring }),
  ),
  physicsJointBinding: section(
    60,
    record({
      idIndex: i32,
      jointIndex: i32,
      jointType: i32,
      bodyNodeAIndex: i32,
      bodyNodeBIndex: i32,
      joint1Index: i32,
      joint2Index: i32,
    }),
  ),
  physicsFixtureBinding: section(130, record({ fixtureDefIndex: i32, fixtureIdIndex: i32, shapeType: i32, shapeIndex: i32 })),
};

type Sections = typeof physicsSections;
/**
 * The part of a scene's data that physics needs. `lists` belongs to it because
 * `bodyFixturesIndices` holds only a place in there.
 */
export type PhysicsRecords = { readonly [K in keyof Sections]: readonly Of<Sections[K]['of']>[] } & {
  readonly lists: readonly (readonly number[])[];
};

/**
 * Reading a record takes `count` as it is stored, while `vertices` has eight entries in any case,
 * so a larger count would lead past their end. 0 to 8 pass; 9 and -1 throw. The message names no
 * record: the caller has to add the place, as `each` in file.ts does with 'physicsPolygonShape 0:
 * '.
 */
export function checkPolygon({ count, vertices }: PhysicsRecords['physicsPolygonShape'][number]): void {
  if (count < 0 || count > vertices.length) throw new Error(`It uses ${count} vertices, but has room for ${vertices.length}.`);
}
