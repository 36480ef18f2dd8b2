/** The providers' logos. Their colours are the same in every theme. */

export const GoogleMark = () => (
  <svg className="auth__mark" viewBox="0 0 18 18" aria-hidden="true">
    <path
      fill="#4285f4"
      d="M17.6 9.2c0-.6-.1-1.2-.2-1.7H9v3.3h4.8a4.1 4.1 0 0 1-1.8 2.7v2.2h2.9c1.7-1.6 2.7-3.9 2.7-6.5z"
    />
    <path fill="#34a853" d="M9 18c2.4 0 4.5-.8 6-2.2l-2.9-2.2a5.4 5.4 0 0 1-8.1-2.9H1v2.3A9 9 0 0 0 9 18z" />
    <path fill="#fbbc05" d="M4 10.7a5.4 5.4 0 0 1 0-3.4V5H1a9 9 0 0 0 0 8z" />
    <path fill="#ea4335" d="M9 3.6c1.3 0 2.5.5 3.4 1.3L15 2.3A9 9 0 0 0 1 5l3 2.3A5.4 5.4 0 0 1 9 3.6z" />
  </svg>
);

export const AppleMark = () => (
  <svg className="auth__mark" viewBox="0 0 18 18" fill="currentColor" aria-hidden="true">
    <path d="M12 .8c.1 1-.3 2-.9 2.7-.7.8-1.7 1.3-2.7 1.2-.1-1 .4-2 1-2.6C10.1 1.3 11.1.9 12 .8zm3.3 5.6c-1.2.8-1.9 1.7-1.9 3 0 1.6 1 2.7 2.3 3.2-.5 1.4-1.7 3.9-3.3 3.9-1.1 0-1.5-.7-2.9-.7s-1.9.7-2.9.7C4.8 16.5 2.6 12.8 2.6 9.7c0-3 1.9-4.6 3.8-4.6 1.2 0 2.2.8 3 .8s2-.9 3.4-.9c1 0 2 .5 2.5 1.4z" />
  </svg>
);

export const MicrosoftMark = () => (
  <svg className="auth__mark" viewBox="0 0 18 18" aria-hidden="true">
    <path fill="#f25022" d="M1 1h7.5v7.5H1z" />
    <path fill="#7fba00" d="M9.5 1H17v7.5H9.5z" />
    <path fill="#00a4ef" d="M1 9.5h7.5V17H1z" />
    <path fill="#ffb900" d="M9.5 9.5H17V17H9.5z" />
  </svg>
);
