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
  });
})();
