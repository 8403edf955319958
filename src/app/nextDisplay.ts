/** Lets the display show the page as it stands, before long work holds it up. */
export function nextDisplay(): Promise<void> {
  return new Promise(resolve => requestAnimationFrame(() => setTimeout(resolve)));
}
