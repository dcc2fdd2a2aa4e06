import type { Mesh } from '../nodes/mesh.ts';
import type { ParticleLayerResource } from '../particles/resource.ts';
import type { Picture } from '../render/texture.ts';
import type { PhysicsRecords } from '../scenes/physics.ts';
import type { GlyphMap, PolylineSheet, SkinnedMesh } from '../scenes/resources.ts';
import type { TextStyle } from '../text/style.ts';
import type { AssetEntry } from './package.ts';

/** What a package says about a sound or video. Its files count from `folder`. */
export type Located<T extends AssetEntry['type']> = Extract<AssetEntry, { type: T }> & { readonly folder: string };

/**
 * Things by their names, as seen from one place: a scene looks into its own file and package first, so two machines may
 * each have their "Start click.ogg". `node.assets` is what a node sees, `content.in(id)` what a package does.
 */
export interface Assets {
  picture(name: string): Picture | undefined;
  style(name: string): TextStyle;
  asset<T extends AssetEntry['type']>(type: T, name: string): Located<T>;
  /** What text styles call a font: several packages may have one of the same name. */
  font?(name: string): string;
  /** Skeletons, 3D scenes and particles that lie in files of their own. */
  file?(name: string): Uint8Array | undefined;
  // Only scene files carry these.
  particles?(name: string): readonly ParticleLayerResource[] | undefined;
  physics?(): PhysicsRecords;
  mesh?(name: string): Mesh | undefined;
  skinnedMesh?(name: string): SkinnedMesh | undefined;
  glyphMap?(name: string): GlyphMap | undefined;
  polylineSheet?(name: string): PolylineSheet | undefined;
}
