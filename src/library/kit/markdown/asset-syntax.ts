/*
 * Adds images and videos to markdown-it in two steps for each kind. A core rule, run after the
 * built-in ones, cuts the assets out of the text tokens and puts tokens of the kind's own type in
 * their place. When the tokens are rendered, the rule registered under that same type writes the
 * HTML.
 */
import type { MarkdownIt, RendererRule, StateCore, Token } from 'markdown-it';
import { WrittenAsset, findAssets } from './find-assets';
import { readAttributes } from './read-attributes';

// An image is written !img[alternative text](source "title" width=50%), a video !vid[…](…). The source is
// a web address, or the id of an asset, which goes into the HTML as data-id until its address is known.

interface AssetKind {
  type: string;
  /** Begins an asset in the text. */
  mark: string;
  write: (attributes: string) => string;
}

const assetKinds: AssetKind[] = [
  {
    type: 'korvane-image',
    mark: '!img',
    write: (attributes) => `<img ${attributes} />`,
  },
  {
    type: 'korvane-video',
    mark: '!vid',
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
      // Opening an automatic link counts 1 and closing it -1, so text between the two stays whole
      // and an address isn't cut up.
      if (token.info === 'auto') automaticLinks += token.nesting;
      return token.type === 'text' && !automaticLinks ? splitText(token, kind, state) : token;
    });
  }
}

function splitText(token: Token, { type, mark }: AssetKind, state: StateCore): Token[] {
  const text = token.content;
  const tokens: Token[] = [];
  let end = 0;
  const addText = (content: string) => {
    if (content) tokens.push(Object.assign(new state.Token('text', '', 0), { content }));
  };
  for (const asset of findAssets(text, mark)) {
    addText(text.slice(end, asset.start));
    tokens.push(toAsset(new state.Token(type, '', 0), asset));
    end = asset.end;
  }
  // Without an asset the token itself stays, with all it carries.
  if (!tokens.length) return [token];
  addText(text.slice(end));
  return tokens;
}

function toAsset(token: Token, { alt, title, src, attributes }: WrittenAsset): Token {
  const isAddress = src.includes('http');
  token.meta = { ...readAttributes(attributes), ...(!isAddress && { id: src }) };
  // An empty alternative text or title gets no attribute.
  token.attrs = Object.entries({ alt, title, ...(isAddress && { src }) }).filter(([, value]) => value);
  return token;
}

function writeAsset(kind: AssetKind, escape: (text: string) => string): RendererRule {
  // Without escaping, a quote within a title would end the attribute early.
  const write = ([name, value]: [string, unknown]) => `${name}="${escape(String(value))}"`;
  return (tokens, index) => {
    const { attrs, meta } = tokens[index];
    const data = Object.entries(meta ?? {}).map(([name, value]) =>
      write([`data-${toKebabCase(name)}`, value]),
    );
    return kind.write([...data, ...(attrs ?? []).map(write)].join(' '));
  };
}

/**
 * Turns aspectRatio into aspect-ratio, which the browser's dataset gives back as aspectRatio.
 */
const toKebabCase = (name: string) => name.replace(/\B[A-Z]/g, '-$&').toLowerCase();
