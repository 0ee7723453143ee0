import type { MarkdownIt, RendererRule, StateCore, Token } from 'markdown-it';
import { readAttributes } from './read-attributes';

// An image is written !img[alternative text](source "title" width=50%), a video !vid[…](…). The source is
// a web address, or the id of an asset, which goes into the HTML as data-id until its address is known.

interface AssetKind {
  type: string;
  pattern: RegExp;
  write: (attributes: string) => string;
}

const assetKinds: AssetKind[] = [
  {
    type: 'korvane-image',
    pattern: /!img(?:\[(.*?)\]|)\((.*?\s)(?:"(.*?)" |)(.*?)\)/g,
    write: (attributes) => `<img ${attributes} />`,
  },
  {
    type: 'korvane-video',
    pattern: /!vid(?:\[(.*?)\]|)\((.*?\s)(?:"(.*?)" |)(.*?)\)/g,
    write: (attributes) =>
      `<video controls ${attributes}><source>Sorry, your browser doesn't support embedded videos.</video>`,
  },
];

/** Teaches a markdown renderer the images and videos of the platform. */
export function registerAssetMarkdownSyntax(renderer: MarkdownIt): void {
  for (const kind of assetKinds) {
    renderer.core.ruler.push(kind.type, (state) => replaceAssets(state, kind));
    renderer.renderer.rules[kind.type] = writeAsset(kind, renderer.utils.escapeHtml);
  }
}

function replaceAssets(state: StateCore, kind: AssetKind): void {
  for (const block of state.tokens) {
    if (block.type !== 'inline' || !block.children) continue;
    let automaticLinks = 0;
    block.children = block.children.flatMap((token) => {
      if (token.info === 'auto') automaticLinks += token.nesting;
      return token.type === 'text' && !automaticLinks ? splitText(token, kind, state) : token;
    });
  }
}

function splitText(token: Token, { type, pattern }: AssetKind, state: StateCore): Token[] {
  const text = token.content;
  const tokens: Token[] = [];
  let end = 0;
  const addText = (content: string) => {
    if (content) tokens.push(Object.assign(new state.Token('text', '', 0), { content }));
  };
  for (const match of text.matchAll(pattern)) {
    const [whole, alt, source, title, attributes] = match;
    addText(text.slice(end, match.index));
    tokens.push(toAsset(new state.Token(type, '', 0), { alt, title, src: source.trim() }, attributes));
    end = match.index + whole.length;
  }
  if (!tokens.length) return [token];
  addText(text.slice(end));
  return tokens;
}

function toAsset(token: Token, attrs: Record<'alt' | 'title' | 'src', string>, attributes: string): Token {
  const { src, ...texts } = attrs;
  const isAddress = src.includes('http');
  token.meta = { ...readAttributes(attributes), ...(!isAddress && { id: src }) };
  token.attrs = Object.entries(isAddress ? attrs : texts).filter(([, value]) => value);
  return token;
}

function writeAsset(kind: AssetKind, escape: (text: string) => string): RendererRule {
  const write = ([name, value]: [string, unknown]) => `${name}="${escape(String(value))}"`;
  return (tokens, index) => {
    const { attrs, meta } = tokens[index];
    const data = Object.entries(meta ?? {}).map(([name, value]) =>
      write([`data-${toKebabCase(name)}`, value]),
    );
    return kind.write([...data, ...(attrs ?? []).map(write)].join(' '));
  };
}

const toKebabCase = (name: string) => name.replace(/\B[A-Z]/g, '-$&').toLowerCase();
