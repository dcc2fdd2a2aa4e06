/*
 * Writes sections number by number and opens them as a scene, to pin down the byte layout of the
 * physics records and the refusal of an impossible polygon.
 */
import { expect, test } from 'vitest';
import { float, HandWrittenScene } from './testkit.ts';

test('bodies and joints are read from their bytes, each in its own order', () => {
  const file = new HandWrittenScene();
  file.add(47, ...[1, 2, 3, 4, 5, 6, 7, 8].map(float), 1, 0);
  file.add(49, 2, ...Array(12).fill(0));
  // Nine zeros fill two anchors of two numbers each and the five fields up to `enableMotor`.
  file.add(56, 7, ...Array(9).fill(0), float(10), float(20));
  // Here the torque comes before the speed.
  file.add(59, 0, ...Array(7).fill(0), float(10), float(20), 0, 0);
  file.node('container');
  expect(file.open().root.assets.physics!()).toMatchObject({
    physicsEdgeShape: [{ vertex1: { x: 1, y: 2 }, vertex0: { x: 5, y: 6 }, hasVertex0: 1, hasVertex3: 0 }],
    physicsRevoluteJointDef: [{ collideConnected: 7, motorSpeed: 10, maxMotorTorque: 20 }],
    physicsWheelJointDef: [{ maxMotorTorque: 10, motorSpeed: 20 }],
    physicsRopeJointDef: [],
  });
});

test('a polygon with more vertices than it has room for is refused', () => {
  const file = new HandWrittenScene();
  file.add(46, 0, 9, ...Array(16).fill(0));
  file.node('container');
  expect(() => file.open()).toThrow('physicsPolygonShape 0: It uses 9 vertices');
});
