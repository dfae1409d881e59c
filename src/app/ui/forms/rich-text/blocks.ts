import type Squire from 'squire-rte';

const INDENT_PX = 24;
const DEEPEST_PX = 8 * INDENT_PX;
/** Blocks that are only a paragraph of some kind; a cell or a list's item must stay what it is. */
const PARAGRAPH = /^(P|DIV|H[1-6])$/;

// The editor's own `modifyBlocks` cuts the selected blocks out, and with them a table in two. These work in place.

/** Makes the selected paragraphs headings, or with "P" normal text again. */
export function setBlockTag(editor: Squire, tag: string): void {
  editor.saveUndoState();
  const { startContainer, startOffset, endContainer, endOffset } = editor.getSelection();
  const successors = new Map<Node, Node>(selectedBlocks(editor).map((block) => [block, retag(block, tag)]));
  const range = document.createRange();
  range.setStart(successors.get(startContainer) ?? startContainer, startOffset);
  range.setEnd(successors.get(endContainer) ?? endContainer, endOffset);
  editor.setSelection(range).focus();
}

/** Moves the selected paragraphs a step in or out; items of a list change their level. */
export function indent(editor: Squire, step: 1 | -1): void {
  if (editor.hasFormat('LI')) return void (step > 0 ? editor.increaseListLevel() : editor.decreaseListLevel());
  editor.forEachBlock(({ style }) => {
    const depth = Math.min(DEEPEST_PX, (parseFloat(style.marginInlineStart) || 0) + step * INDENT_PX);
    style.marginInlineStart = depth > 0 ? `${depth}px` : '';
  }, true);
  editor.focus();
}

export function selectedBlocks(editor: Squire): HTMLElement[] {
  const blocks: HTMLElement[] = [];
  editor.forEachBlock((block) => void blocks.push(block), false);
  return blocks;
}

/** The element that holds the block's text from now on. */
function retag(block: HTMLElement, tag: string): HTMLElement {
  const isParagraph = PARAGRAPH.test(block.tagName);
  if (!isParagraph && tag === 'P') return block;
  const successor = document.createElement(tag);
  successor.append(...block.childNodes);
  if (!isParagraph) return block.appendChild(successor);
  for (const { name, value } of block.attributes) successor.setAttribute(name, value);
  block.replaceWith(successor);
  return successor;
}
