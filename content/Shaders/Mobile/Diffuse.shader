Plain
