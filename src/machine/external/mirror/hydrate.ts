import type { NodeContext, StringContext } from './contexts.ts';
import { type HydratedNode, Key } from './wire.ts';

const textBearing = new Set([3, 4, 8]); // text, CDATA, comment

/** A node and what lies in it, as the machine's document begins. The filter says which children it learns of. */
export function hydrateNode(
  node: Node,
  strings: StringContext,
  nodes: NodeContext,
  filter: (node: Node) => boolean,
  registered?: (node: Node) => void,
): HydratedNode {
  const { localName, namespaceURI, attributes = [] } = node as Partial<Element>;
  const text = textBearing.has(node.nodeType) ? node.textContent : null;
  const index = nodes.store(node);
  registered?.(node);
  return {
    [Key.index]: index,
    [Key.transferred]: 0,
    [Key.nodeType]: node.nodeType,
    [Key.localOrNodeName]: strings.store(localName || node.nodeName),
    [Key.childNodes]: Array.from(node.childNodes)
      .filter(filter)
      .map((child) => hydrateNode(child, strings, nodes, filter, registered)),
    [Key.attributes]: Array.from(attributes, ({ namespaceURI: space, name, value }) => [
      strings.store(space ?? 'null'),
      strings.store(name),
      strings.store(value),
    ]),
    ...(namespaceURI && { [Key.namespaceURI]: strings.store(namespaceURI) }),
    ...(text !== null && { [Key.textContent]: strings.store(text) }),
  };
}
