// Tablets may rotate; phones stay upright. Browsers that may not lock answer with a rejected promise.
(function () {
  var orientation = window.screen && window.screen.orientation;
  if (!orientation) return;
  if (window.screen.width > 500) {
    if (orientation.unlock) orientation.unlock();
  } else if (orientation.lock) {
    orientation.lock('portrait-primary').catch(function () {
      return undefined;
    });
  }
})();
