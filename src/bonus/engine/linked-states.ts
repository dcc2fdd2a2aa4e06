import { type ActionContainer, createContainer } from './actions.ts';
import { elementsByName, formatingValue, type MarkupElement } from './markup.ts';

/** What happens in a state of a game: groups of actions, one after the other. */
export interface LinkedState {
  /** Whose scene it plays in. */
  readonly template: string;
  readonly groups: readonly (readonly ActionContainer[])[];
}

/** By their normalised names; of two with the same name the later one counts. One action that can't be read fails all. */
export function loadLinkedStates(document: MarkupElement): ReadonlyMap<string, LinkedState> {
  const stateOf = ({ attributes, children }: MarkupElement) => {
    const groups = children.map((group) => group.children.map((action) => createContainer(action.attributes)));
    const state = { template: formatingValue(attributes.get('Template')), groups: groups.filter(({ length }) => length > 0) };
    return [formatingValue(attributes.get('Name')), state] as const;
  };
  return new Map(elementsByName(document, 'linkedState').map(stateOf));
}
