/*
 * Turns the raw bytes of mesh descriptions into vertices and triangles that can be drawn. Each
 * mesh is checked as it is built, and the first broken one stops the whole list with an error that
 * names its place and the scene.
 */
import { vector, type Vector3D } from './math.ts';
import type { MeshDescription } from './scene-file.ts';

export interface Vertex3D extends Vector3D {
  /** Shares of the picture. */
  readonly u: number;
  readonly v: number;
}

export interface Mesh3D {
  readonly vertices: readonly Vertex3D[];
  /** Three for each triangle, clockwise as seen from its front. */
  readonly indices: readonly number[];
}

/** `path` is only for the error. */
export const buildMeshes = (descriptions: readonly MeshDescription[], path: string): Mesh3D[] =>
  descriptions.map((description, i) => {
    try {
      return buildMesh(description);
    } catch (error) {
      throw new Error(`Mesh ${i} of the 3D scene ${path} can't be built: ${(error as Error).message}`, { cause: error });
    }
  });

function buildMesh({
  meshType,
  indexStride,
  vertexIndices,
  vertexStride,
  positionOffset,
  uvOffset,
  interleavedData,
}: MeshDescription): Mesh3D {
  if (meshType !== 0) throw new Error(`The mesh type ${meshType} is not supported: only 0, a list of triangles, is.`);
  // A position alone is three floats of 4 bytes, hence at least 12.
  if ((indexStride !== 2 && indexStride !== 4) || vertexStride < 12)
    throw new Error(`A mesh has indices of ${indexStride} bytes and vertices of ${vertexStride}, but needs 2 or 4, and at least 12.`);
  const [numbers, places] = [interleavedData, vertexIndices].map(
    ({ buffer, byteOffset, length }) => new DataView(buffer, byteOffset, length),
  );
  const vertices = Array.from({ length: Math.floor(interleavedData.length / vertexStride) }, (_, i) => {
    // A negative offset means that the vertices lack this part, which then reads as 0.
    const float = (offset: number, index: number) => (offset < 0 ? 0 : numbers!.getFloat32(i * vertexStride + offset + 4 * index, true));
    return {
      ...vector(float(positionOffset, 0), float(positionOffset, 1), float(positionOffset, 2)),
      u: float(uvOffset, 0),
      v: float(uvOffset, 1),
    };
  });
  // Only whole triangles count: 14 bytes of 2-byte indices are 7 indices, of which 6 are read.
  const indices = Array.from({ length: 3 * Math.floor(vertexIndices.length / indexStride / 3) }, (_, i) =>
    indexStride === 2 ? places!.getUint16(2 * i, true) : places!.getUint32(4 * i, true),
  );
  // Checked here because `addMesh` looks vertices up by index without a check of its own.
  const lacking = indices.find((index) => index >= vertices.length);
  if (lacking !== undefined) throw new Error(`A mesh names vertex ${lacking}, but has ${vertices.length}.`);
  return { vertices, indices };
}
