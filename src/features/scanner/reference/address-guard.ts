import ipaddr from 'ipaddr.js';

// Which addresses must never be asked: those of the machine itself and of the networks around it.

/** Whatever is no public address, in any of its written forms; names are none. */
export const isPrivateOrReservedIp = (text: string): boolean =>
  ipaddr.isValid(text) && ipaddr.process(text).range() !== 'unicast';

export const isDisallowedHostname = (host: string): boolean =>
  /(^|\.)localhost$|\.(local|internal)$/i.test(host);
