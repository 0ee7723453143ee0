// Runs in browsers that cannot run the application: keep to old syntax. All others load it, too: the texts come late.
(function () {
  var isOther = /MSIE |Trident/.test(navigator.userAgent);
  // Safari knows it from iOS 17 on, the others since a few months before.
  var isTooOld = !isOther && !('unicodeSets' in RegExp.prototype);
  if (!isOther && !isTooOld) return;

  var notice = document.createElement('script');
  notice.src = 'assets/start-page/unsupported-notice.js';
  // The application looks for it, and does not start.
  if (isTooOld) notice.id = 'too-old';
  document.body.appendChild(notice);
})();
