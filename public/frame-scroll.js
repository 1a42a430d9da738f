// For pages that show another page of this site in a frame: what the wheel and the finger do in the frame also
// scrolls the page around it, so that its footer can be reached. Kept apart from the client's own code, because
// it must be there when the frame reports that it has loaded.
(() => {
  /** The shortest and the slowest movement of a finger that is a swipe, in pixels and pixels per millisecond. */
  const shortest = 10;
  const slowest = 0.3;

  /** Switched off, gestures stay in the frame. */
  window.scrollIFrameParent = false;

  /**
   * Joins the scrolling of a frame that has loaded a page of this site, and answers the height of the page
   * around it, as a style.
   */
  window.initIFrame = (id) => {
    window.scrollIFrameParent = true;
    const { contentDocument } = document.getElementById(id);
    let stepPending = false;

    /** The first gesture of a display frame counts, the others are dropped. */
    function scroll(step) {
      if (stepPending) return;
      stepPending = true;
      requestAnimationFrame(() => {
        if (window.scrollIFrameParent) window.scrollBy(step);
        stepPending = false;
      });
    }

    contentDocument.addEventListener('wheel', ({ deltaX, deltaY }) => scroll({ left: deltaX, top: deltaY }), {
      passive: true,
    });
    onVerticalSwipe(contentDocument.body, (x, y) => scroll({ left: x, top: -y, behavior: 'smooth' }));
    return `${heightOfPage()}px`;
  };

  function onVerticalSwipe(element, swiped) {
    let start = null;
    element.addEventListener(
      'touchstart',
      ({ touches, timeStamp }) => {
        start = touches.length === 1 ? { x: touches[0].screenX, y: touches[0].screenY, timeStamp } : null;
      },
      { passive: true },
    );
    element.addEventListener('touchend', ({ changedTouches, timeStamp }) => {
      if (!start) return;
      const x = changedTouches[0].screenX - start.x;
      const y = changedTouches[0].screenY - start.y;
      const isVertical = Math.abs(y) > Math.abs(x);
      const speed = Math.abs(y) / (timeStamp - start.timeStamp);
      if (isVertical && Math.abs(y) >= shortest && speed >= slowest) swiped(x, y);
      start = null;
    });
  }

  /** The height of the tallest element. The root itself is as tall as the window, whatever is in it. */
  function heightOfPage() {
    let tallest = 0;
    for (const { scrollHeight, clientHeight } of document.documentElement.querySelectorAll('*'))
      if (scrollHeight && clientHeight) tallest = Math.max(tallest, scrollHeight, clientHeight);
    return tallest;
  }
})();
