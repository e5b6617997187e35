/** Within a script: what a form says of the way it goes, or the button that sends it. */
export const GIVEN_BY_FORM = `
  const givenBy = (name, form, submitter) => {
    const own = submitter ? submitter.getAttribute('form' + name) : null;
    return (own === null ? form.getAttribute(name) : own) || '';
  };`;

/**
 * Within a script. No app has anybody who takes what is posted: only the server does, when it asks for the password. And a
 * form that leads nowhere is mostly read by scripts, which have forgotten to stop it.
 */
export const LEADS_NOWHERE = `${GIVEN_BY_FORM}
  const leadsNowhere = (form, submitter) =>
    givenBy('method', form, submitter).toLowerCase() === 'post'
      ? !form.querySelector('[type=password]')
      : /^#?$/.test(givenBy('action', form, submitter));`;

/** For phones, whose pages send their forms by themselves: the page would begin anew, without what was typed into it. */
export const KEEP_FORMS = `(() => {${LEADS_NOWHERE}
  addEventListener('submit', (event) => {
    const { target: form, submitter } = event;
    // It only closes a window inside the page.
    const isInside = givenBy('method', form, submitter).toLowerCase() === 'dialog';
    if (!isInside && leadsNowhere(form, submitter)) event.preventDefault();
  });
  const { submit } = HTMLFormElement.prototype;
  HTMLFormElement.prototype.submit = function () {
    if (!leadsNowhere(this)) submit.call(this);
  };
})();`;
