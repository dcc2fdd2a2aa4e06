/** Loaded by the first scene that has a 3D node. */

import { registerKinds } from '../scenes/kinds.ts';
import { BitmapText3DNode, Sprite3DNode, Text3DNode, Texture3DNode } from './flat-nodes.ts';
import { Camera3DNode, DirectionalCamera3DNode, Light3DNode, Node3D, PointLight3DNode, Sized3DNode, View3DNode } from './nodes.ts';
import { Mesh3DNode, Pod3DNode } from './solid-nodes.ts';

// Importing this module is all it takes, as this runs while it loads. Each key is the kind that a
// scene names, and its class is what gets made: `view3D` becomes a `View3DNode`.
registerKinds({
  view3D: View3DNode,
  node3D: Node3D,
  camera3D: Camera3DNode,
  directionalCamera3D: DirectionalCamera3DNode,
  light3D: Light3DNode,
  pointLight3D: PointLight3DNode,
  mesh3D: Mesh3DNode,
  sized3D: Sized3DNode,
  text3D: Text3DNode,
  bitmapText3D: BitmapText3DNode,
  pod3D: Pod3DNode,
  sprite3D: Sprite3DNode,
  texture3D: Texture3DNode,
});
