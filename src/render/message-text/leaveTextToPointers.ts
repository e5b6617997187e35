// For browsers only.

let isPrepared = false;

/**
 * The gesture library captures every pointer that goes down, and a captured pointer selects within one element only.
 * Text keeps its pointers, so that a drag selects across paragraphs.
 */
export function leaveTextToPointers() {
  if (isPrepared) return;
  isPrepared = true;
  const capture = Element.prototype.setPointerCapture;
  Element.prototype.setPointerCapture = function (pointerId) {
    if (getComputedStyle(this).userSelect !== 'text') capture.call(this, pointerId);
  };
}
