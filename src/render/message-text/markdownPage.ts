import type { MarkdownElement } from '@/render/markdown/markdownElement';
import {
  type HostedElement,
  hostedElements,
  type PageParts,
  redrawChips,
  updateChildren,
} from './markdownDom';
import type { ChipLookup } from './selectionMarkdown';

type Elements = readonly MarkdownElement[];

/** The DOM of one text. It is updated in place while the text grows. */
export class MarkdownPage {
  private lastDrawn: { root: Element | null; elements: Elements; chipsOf: ChipLookup | null } = {
    root: null,
    elements: [],
    chipsOf: null,
  };
  private readonly hosts = new Map<string, HTMLElement>();
  private readonly knownHosted = new WeakMap<MarkdownElement, HostedElement[]>();

  constructor(private readonly hostedTypes: ReadonlySet<string>) {}

  private isHosted = ({ type }: MarkdownElement) => this.hostedTypes.has(type);

  hostedIn(elements: Elements): HostedElement[] {
    return elements.flatMap((element) => {
      const found = this.knownHosted.get(element) ?? hostedElements(element, element.key, this.isHosted);
      this.knownHosted.set(element, found);
      return found;
    });
  }

  /** The node for a React view. It stays the same when the element at this path changes. */
  hostAt(path: string): HTMLElement {
    const host = this.hosts.get(path) ?? document.createElement('div');
    this.hosts.set(path, host);
    return host;
  }

  draw(root: Element, elements: Elements, chipsOf: ChipLookup) {
    const isNew = root !== this.lastDrawn.root;
    if (isNew) root.replaceChildren();
    const parts: PageParts = {
      chipsOf,
      hostOf: (element, path) => (this.isHosted(element) ? this.hostAt(path) : null),
    };
    updateChildren(root, isNew ? [] : this.lastDrawn.elements, elements, '', parts);
    if (!isNew && chipsOf !== this.lastDrawn.chipsOf) redrawChips(root, chipsOf);
    this.lastDrawn = { root, elements, chipsOf };
  }
}
