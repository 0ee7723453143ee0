// Runs in browsers that cannot run the application: keep to old syntax.
(function () {
  if (!/MSIE |Trident/.test(navigator.userAgent)) return;

  var links = {
    firefox: '<a href="https://www.mozilla.org/firefox/new/">Firefox</a>',
    chrome: '<a href="https://www.google.com/chrome/">Google Chrome</a>',
    edge: '<a href="https://www.microsoft.com/edge">Microsoft Edge</a>',
  };
  var languages = {
    en: {
      name: 'English',
      label: 'Language ',
      text:
        'You are attempting to view this website in an <strong>unsupported</strong> browser.<br> Please download ' +
        links.firefox +
        ', ' +
        links.chrome +
        ' or ' +
        links.edge +
        ' to view this website.',
    },
    it: {
      name: 'Italiano',
      label: 'Linguaggio ',
      text:
        'Stai visualizzando questo sito web con un browser non <strong>supportato</strong>.<br> Si prega di scaricare ' +
        links.firefox +
        ', ' +
        links.chrome +
        ' o ' +
        links.edge +
        ' per visualizzare questo sito Web.',
    },
    'pt-br': {
      name: 'Português',
      label: 'Língua ',
      text:
        'Esta tentando visualizar este site em um navegador <strong>não suportado</strong>.<br> Por favor baixe o ' +
        links.firefox +
        ', ' +
        links.chrome +
        ' ou ' +
        links.edge +
        ' para ver esta pagina',
    },
    ru: {
      name: 'Русский',
      label: 'Язык ',
      text:
        'Вы пытаетесь открыть этот сайт в <strong>неподдерживаемом</strong> браузере.<br> Пожалуйста скачайте ' +
        links.firefox +
        ', ' +
        links.chrome +
        ' или ' +
        links.edge +
        ' чтобы открыть этот сайт.',
    },
  };

  document.getElementsByTagName('kh-app')[0].style.display = 'none';
  document.getElementsByTagName('div')[0].style.display = 'none';

  var notice = document.createElement('div');
  notice.style.cssText = 'padding: 200px 100px; text-align: center';
  var text = document.createElement('p');
  text.style.cssText = 'line-height: 2rem; font-size: 1rem';
  var label = document.createElement('label');
  var caption = document.createElement('span');
  var choice = document.createElement('select');
  for (var code in languages) {
    var option = document.createElement('option');
    option.value = code;
    option.textContent = languages[code].name;
    choice.appendChild(option);
  }

  function show() {
    var language = languages[choice.value];
    text.innerHTML = language.text;
    caption.textContent = language.label;
  }
  choice.onchange = show;
  show();

  label.appendChild(caption);
  label.appendChild(choice);
  notice.appendChild(text);
  notice.appendChild(label);
  document.body.appendChild(notice);
})();
