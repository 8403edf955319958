/**
 * Holds the markers' icons as SVG strings, each wrapped in the same 24 by 24 frame. Shapes use
 * `currentColor`, so a style's text colour tints them, and they are hidden from screen readers as
 * decoration.
 */
const icon = (content: string) => `<svg viewBox="0 0 24 24" aria-hidden="true">${content}</svg>`;

/** Drawn in the text's colour. */
export const minimapIcons = {
  fish: icon(
    '<path fill="currentColor" fill-rule="evenodd" d="M2 12c3-5 7.5-6.5 11-5.5 2 .6 3.6 2 4.8 3.6L22 7v10l-4.2-3.1c-1.2 1.6-2.8 3-4.8 3.6-3.5 1-8-.5-11-5.5zm5.6-2.7a1.2 1.2 0 1 0 0 2.4 1.2 1.2 0 0 0 0-2.4z"/>',
  ),
  anchor: icon(
    '<g fill="none" stroke="currentColor" stroke-width="2.6" stroke-linecap="round" stroke-linejoin="round"><circle cx="12" cy="5" r="2.4"/><path d="M12 7.6V21M8 11h8M4 13.5c.4 4.4 3.6 7 8 7.5 4.4-.5 7.6-3.1 8-7.5"/></g>',
  ),
  boat: icon('<path fill="currentColor" d="M11.3 2.5V15H4zM12.9 6v9H19zM2.5 16.5h19L18.8 21.5H5.2z"/>'),
} as const;
