/** Adds CSS to the page, for elements that repeat too often for inline styles. */
export function addPageStyles(rules: string) {
  const sheet = document.createElement('style');
  sheet.textContent = rules;
  document.head.append(sheet);
}
