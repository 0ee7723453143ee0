// A weak network may lose the application itself: once it can be had, the page starts anew.
(function () {
  function ask() {
    var scripts = [].slice.call(document.querySelectorAll('script[type=module], link[rel=modulepreload]'));
    var answers = scripts.map(function (script) {
      return fetch(script.src || script.href, { cache: 'reload' }).then(function (answer) {
        // What is gone belongs to a start page that the browser has kept too long.
        if (!answer.ok && answer.status !== 404) throw answer;
      });
    });
    Promise.all(answers).then(function () {
      location.reload();
    }, wait);
  }

  function wait() {
    setTimeout(ask, 3000);
  }

  function listen(event) {
    if (event.target.type === 'module') wait();
  }

  // Browsers tell of each script in its turn, so of none before this one.
  addEventListener('error', listen, true);
  addEventListener('load', function () {
    removeEventListener('error', listen, true);
    // Those with a host are of somebody else, say an extension of the browser.
    document.querySelectorAll('link[rel=stylesheet]:not([href*=":"])').forEach(dress);
  });

  // Without its styles the application starts all the same: they come late.
  function dress(link) {
    if (hasStyles(link)) return;
    var copy = link.cloneNode();
    copy.onerror = function () {
      setTimeout(dress, 3000, copy);
    };
    function replace() {
      link.replaceWith(copy);
    }
    // The browser may have kept what a gateway sent in their place.
    fetch(link.href, { cache: 'reload' }).then(replace, replace);
  }

  function hasStyles(link) {
    try {
      return link.sheet.cssRules.length > 0;
    } catch (error) {
      console.warn('lost-start: the styles are missing', error);
      return false;
    }
  }
})();
