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

export class MarkdownPage {
  private drawn: { root: Element | null; elements: Elements; chipsOf: ChipLookup | null } = {
    root: null,
    elements: [],
    chipsOf: null,
  };
  private readonly hosts = new Map<string, HTMLElement>();
  private readonly hosted = new WeakMap<MarkdownElement, HostedElement[]>();

  constructor(private readonly hostedTypes: ReadonlySet<string>) {}

  private isHosted = ({ type }: MarkdownElement) => this.hostedTypes.has(type);

  hostedIn(elements: Elements): HostedElement[] {
    return elements.flatMap((element) => {
      const found = this.hosted.get(element) ?? hostedElements(element, element.key, this.isHosted);
      this.hosted.set(element, found);
      return found;
    });
  }

  /** The node for a React view. It stays the same when the element at this path changes. */
  hostAt(place: string): HTMLElement {
    const host = this.hosts.get(place) ?? document.createElement('div');
    this.hosts.set(place, host);
    return host;
  }

  draw(root: Element, elements: Elements, chipsOf: ChipLookup) {
    const isNew = root !== this.drawn.root;
    if (isNew) root.replaceChildren();
    const parts: PageParts = {
      chipsOf,
      hostOf: (element, place) => (this.isHosted(element) ? this.hostAt(place) : null),
    };
    updateChildren(root, isNew ? [] : this.drawn.elements, elements, '', parts);
    if (!isNew && chipsOf !== this.drawn.chipsOf) redrawChips(root, chipsOf);
    this.drawn = { root, elements, chipsOf };
  }
}
