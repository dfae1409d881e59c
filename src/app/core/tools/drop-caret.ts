/** After each of these, a field may have gone. The kit's events don't bubble. */
const ENDINGS = ['focusout', 'ionViewDidEnter', 'ionModalDidDismiss'];

/**
 * The caret outlives the field in which somebody typed. The browser then looks for a place for it through the whole
 * page, at every frame: measured on a list of sixty cards, a frame took six times as long.
 */
export function dropCaretOfLeftFields(): void {
  for (const ending of ENDINGS) document.addEventListener(ending, () => setTimeout(dropCaret), { capture: true });
}

function dropCaret(): void {
  const selection = getSelection();
  if (!selection?.isCollapsed || document.activeElement?.matches('input, textarea, [contenteditable]')) return;
  // Formatted text needs its caret while its toolbar has the focus.
  const { anchorNode } = selection;
  const place = anchorNode instanceof Element ? anchorNode : anchorNode?.parentElement;
  if (!place?.closest('[contenteditable]')) selection.removeAllRanges();
}
