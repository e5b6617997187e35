/**
 * For a page whose frame can go nowhere: `follow`, the text of a function, gets each click on a link, what stands in the
 * link, and the whole address.
 */
export const watchLinks = (follow: string) => `
  const follow = ${follow};
  const hearClick = (event) => {
    // For a window of its own. Not every link can be seen from here.
    const isApart = event.button === 1 || event.ctrlKey || event.metaKey || event.shiftKey;
    if (isApart) event.preventDefault();
    const link = event.composedPath().find((one) => one.matches?.('a[*|href], area[href]'));
    if (event.button === 2 || !link) return;
    const given = link.getAttribute('href') ?? link.getAttribute('xlink:href');
    const addressOf = (href) => Object.assign(document.createElement('a'), { href }).href;
    // Some links name the page that they stand on before a place in it.
    const isInside = ['about:srcdoc', placeOfPage.href.split('#')[0]].some((page) => addressOf(given).startsWith(page + '#'));
    const place = isInside ? given.slice(given.indexOf('#')) : given;
    follow(event, place, addressOf(place));
  };
  addEventListener('click', hearClick, true);
  addEventListener('auxclick', hearClick, true);`;
