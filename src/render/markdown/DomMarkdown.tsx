/*
 * Draws a tree of markdown elements as HTML of the page. A block first asks the rules of the
 * drawing context for its type and otherwise falls back to a fixed mapping. Blocks draw their
 * children as blocks again, until a text group hands its children to the inline mapping, which
 * gives types it doesn't know back to a block. Links and citation chips share one anchor, which
 * reports presses to the context's onLinkPress.
 */
import { type MouseEvent, memo, type ReactNode, use } from 'react';
import { CITE_SCHEME } from '../citations/citationLinks';
import { ChipContext, useMarkdownDrawing } from './markdownDrawing';
import { COLUMN_WIDTH, type MarkdownElement } from './markdownTree';

type Elements = { elements: readonly MarkdownElement[] };

export const MarkdownBlocks = ({ elements }: Elements) =>
  elements.map((element) => <Block key={element.key} element={element} />);

/** Drawn again only when something in it has changed. */
const Block = memo(({ element }: { element: MarkdownElement }) => {
  const { rules } = useMarkdownDrawing();
  const rule = rules[element.type];
  // A rule gets the children as a function, so they are drawn only if it asks for them. Rules see
  // just what comes through here: bold words, code and links within a text group go straight to
  // drawInline.
  return rule ? rule(element, () => <MarkdownBlocks elements={element.children} />) : drawBlock(element);
});

function drawBlock({ type, content, attributes, children }: MarkdownElement): ReactNode {
  const inner = <MarkdownBlocks elements={children} />;
  switch (type) {
    case 'textgroup':
      return children.map(drawInline);
    case 'paragraph':
      // A picture is a box of its own, which no paragraph of a page may hold.
      return holdsPicture(children) ? <div className="p">{inner}</div> : <p>{inner}</p>;
    case 'heading1':
      return <h1>{inner}</h1>;
    case 'heading2':
      return <h2>{inner}</h2>;
    case 'heading3':
      return <h3>{inner}</h3>;
    case 'heading4':
      return <h4>{inner}</h4>;
    case 'heading5':
      return <h5>{inner}</h5>;
    case 'heading6':
      return <h6>{inner}</h6>;
    case 'bullet_list':
      return <ul>{inner}</ul>;
    case 'ordered_list':
      return <ol start={Number(attributes.start ?? 1)}>{inner}</ol>;
    case 'list_item':
      return <li>{children.map(drawItemPart)}</li>;
    case 'blockquote':
      return <blockquote>{inner}</blockquote>;
    case 'hr':
      return <hr />;
    case 'fence':
    case 'code_block':
      return <pre>{content}</pre>;
    case 'table':
      return (
        <div className="table">
          <table style={{ width: columnsOf(children) * COLUMN_WIDTH }}>{inner}</table>
        </div>
      );
    case 'thead':
      return <thead>{inner}</thead>;
    case 'tbody':
      return <tbody>{inner}</tbody>;
    case 'tr':
      return <tr>{inner}</tr>;
    case 'th':
      return <th style={sideOf(attributes)}>{inner}</th>;
    case 'td':
      return <td style={sideOf(attributes)}>{inner}</td>;
    default:
      // An alt comes first, even an empty one, since "??" passes over a missing value only.
      // Without it, the element's own content is drawn, or its children if that is empty.
      return attributes.alt ?? (content || inner);
  }
}

/**
 * The first row of the first section counts for the whole table; without any row, it is one
 * column.
 */
const columnsOf = ([head]: readonly MarkdownElement[]) => head?.children[0]?.children.length ?? 1;

const SIDES = {
  left: { textAlign: 'left' },
  center: { textAlign: 'center' },
  right: { textAlign: 'right' },
} as const;
const sideOf = ({ align }: MarkdownElement['attributes']) =>
  align === 'left' || align === 'center' || align === 'right' ? SIDES[align] : undefined;

const holdsPicture = (elements: readonly MarkdownElement[]): boolean =>
  elements.some(({ type, children }) => type === 'image' || holdsPicture(children));

const drawItemPart = (part: MarkdownElement) =>
  part.type === 'textgroup' ? (
    <div key={part.key}>{part.children.map(drawInline)}</div>
  ) : (
    <Block key={part.key} element={part} />
  );

function drawInline(element: MarkdownElement): ReactNode {
  const { type, key, content, attributes, children } = element;
  switch (type) {
    case 'text':
      return content;
    case 'softbreak':
    case 'hardbreak':
      return <br key={key} />;
    case 'strong':
      return <strong key={key}>{children.map(drawInline)}</strong>;
    case 'em':
      return <em key={key}>{children.map(drawInline)}</em>;
    case 's':
      return <s key={key}>{children.map(drawInline)}</s>;
    case 'code_inline':
      return <code key={key}>{content}</code>;
    case 'link':
    case 'blocklink':
      // A citation shows chips in place of its own words: the children are dropped, and what
      // follows the scheme, such as "3" in CITE_SCHEME + "3", is looked up.
      return attributes.href?.startsWith(CITE_SCHEME) ? (
        <Chips key={key} citation={attributes.href.slice(CITE_SCHEME.length)} />
      ) : (
        <Link key={key} target={attributes.href ?? ''}>
          {children.map(drawInline)}
        </Link>
      );
    default:
      // This can't go round in circles, because drawBlock hands on only the children, never the
      // element itself.
      return <Block key={key} element={element} />;
  }
}

type LinkProps = { target: string; className?: string; children: ReactNode };

/** The screen opens links. Only those of the web also get the browser's own ways, such as a new tab. */
function Link({ target, className, children }: LinkProps) {
  const { onLinkPress } = useMarkdownDrawing();
  const press = (event: MouseEvent) => {
    // Returning before preventDefault leaves the click to the browser, and onLinkPress doesn't
    // hear of it. The same click on a chip goes on below.
    if ((event.metaKey || event.ctrlKey) && /^https?:/i.test(target)) return;
    event.preventDefault();
    onLinkPress(target);
  };
  return (
    <a href={target} className={className} onClick={press} rel="noopener noreferrer">
      {children}
    </a>
  );
}

function Chips({ citation }: { citation: string }) {
  // One citation may give several chips or none, and each leads to its own key, not to the whole
  // citation. Reading the context here redraws the chips when the lookup is replaced, although the
  // blocks around them are memoized.
  return use(ChipContext)(citation).map(({ key, label, icon }) => (
    <Link key={key} target={CITE_SCHEME + key} className="chip">
      {icon && <img src={icon} alt="" />}
      {label}
    </Link>
  ));
}
