let isPrepared = false;

/**
 * The gesture library captures each pointer, and a captured pointer can only select within one element.
 * Selectable text isn't captured, so that a selection can span several paragraphs.
 */
export function allowSelectionAcrossElements() {
  if (isPrepared) return;
  isPrepared = true;
  const capture = Element.prototype.setPointerCapture;
  Element.prototype.setPointerCapture = function (pointerId) {
    if (getComputedStyle(this).userSelect !== 'text') capture.call(this, pointerId);
  };
}
