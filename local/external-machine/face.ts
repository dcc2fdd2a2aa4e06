import type { Face } from '../../assets/faces/face.ts';

/** A machine whose makers are somebody else: the client has neither its code nor its pictures. */
export const face: Face = {
  machine: 690,
  name: 'Lantern Lagoon',
  level: 1,
  scenery: 'pagoda',
  light: 'violet night',
  frame: 'lacquer',
  symbols: ['red-paper-lantern', 'dragon', 'carp-streamer', 'lotus', 'folding-hand-fan'],
  tune: { beatsAMinute: 84, root: 57, scale: 'dorian', lead: 'bell', beat: 'soft', seed: 690 },
};
